create function public.my_moderation_status() returns table (
  suspended_at timestamptz, suspended_until timestamptz, suspension_reason text, suspension_note text,
  can_appeal boolean, appeals jsonb
)
language plpgsql stable security definer set search_path = ''
as $$
#variable_conflict use_column
declare
  v_caller uuid := private.require_caller();
begin
  return query
  select
    s.suspended_at, s.suspended_until, s.reason, s.note,
    s.id is not null and not exists (select from private.appeals where suspension_id = s.id and status = 'open'),
    coalesce(a.appeals, '[]')
  from (
    select jsonb_agg(jsonb_build_object(
      'id', a.id, 'status', a.status, 'subjectType', a.subject_type, 'subjectId', a.subject_id,
      'listingTitle', l.title, 'body', a.body, 'moderatorNote', a.moderator_note,
      'createdAt', a.created_at
    ) order by a.created_at desc, a.id) as appeals
    from private.appeals a
    left join public.listings l on l.id = a.subject_id
    where a.user_id = v_caller
  ) a
  left join private.suspension_of(v_caller) s on true
  where s.id is not null or a.appeals is not null;
end
$$;
grant execute on function public.my_moderation_status to authenticated;

create function public.submit_appeal(p_subject_type text, p_body text, p_subject_id uuid default null) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_caller uuid := private.require_caller();
  v_body text := btrim(p_body, E' \t\r\n');
  v_suspension_id uuid;
  v_listing_id uuid;
begin
  if p_subject_type is null or p_subject_type not in ('suspension', 'listing')
    or v_body is null or char_length(v_body) not between 1 and 2000 then
    raise exception 'invalid_input';
  end if;
  perform from public.profiles where id = v_caller for no key update;
  if p_subject_type = 'suspension' then
    select id into v_suspension_id from private.suspension_of(v_caller);
  else
    select id into v_listing_id from public.listings
    where id = p_subject_id and seller_id = v_caller and status = 'removed';
  end if;
  if not found then
    raise exception 'wrong_state';
  end if;

  insert into private.appeals (user_id, subject_type, subject_id, suspension_id, body)
  values (v_caller, p_subject_type, v_listing_id, v_suspension_id, v_body)
  on conflict do nothing;
  if not found then
    raise exception 'appeal_already_open';
  end if;
  perform private.use_quota(v_caller, 'appeal', private.setting('appeals_a_day'), 86400, 'rate_limit_appeals');
  perform private.notify_moderators('appeal_filed', jsonb_build_object('subjectType', p_subject_type), array[v_caller]);
end
$$;
grant execute on function public.submit_appeal to authenticated;

-- The state a removed listing goes back to.
create function private.restored_status(p_listing public.listings) returns text
language sql stable security definer set search_path = ''
as $$
  select case
    when p_listing.was_sold then 'sold'
    when exists (
      select from public.listing_handoffs
      where listing_id = p_listing.id and status in ('arranging', 'awaiting_buyer')) then 'reserved'
    when p_listing.was_published and private.is_complete_listing(p_listing) then 'active'
    else 'draft'
  end;
$$;

create function private.settle_appeal(
  p_appeal private.appeals, p_granted boolean, p_note text, p_moderator uuid
) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_outcome text := case when p_granted then 'granted' else 'denied' end;
begin
  update private.appeals
  set status = v_outcome, moderator_note = p_note, reviewed_at = clock_timestamp(), reviewed_by = p_moderator
  where id = p_appeal.id;
  perform private.notify(p_appeal.user_id, 'appeal_resolved', null, null, null, null,
    jsonb_build_object('outcome', v_outcome));
end
$$;

create function public.resolve_appeal(p_appeal_id uuid, p_granted boolean, p_note text default null) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_moderator uuid := private.require_moderator();
  v_note text := nullif(btrim(p_note, E' \t\r\n'), '');
  v_appeal private.appeals;
begin
  if p_granted is null or char_length(v_note) > 1000 then
    raise exception 'invalid_input';
  end if;
  perform from public.profiles
  where id = (select user_id from private.appeals where id = p_appeal_id)
  for no key update;
  select * into v_appeal from private.appeals where id = p_appeal_id and user_id <> v_moderator;
  if not found then
    raise exception 'not_allowed';
  end if;
  if v_appeal.status <> 'open' then
    raise exception 'wrong_state';
  end if;
  perform private.settle_appeal(v_appeal, p_granted, v_note, v_moderator);
  if p_granted then
    update private.suspensions_in_force set lifted_at = clock_timestamp() where id = v_appeal.suspension_id;
    update public.listings l set status = private.restored_status(l)
    where l.id = v_appeal.subject_id and l.status = 'removed';
  end if;
end
$$;
grant execute on function public.resolve_appeal to authenticated;
