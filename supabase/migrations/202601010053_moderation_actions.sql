create function public.resolve_report(p_report_id uuid, p_status text) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_moderator uuid := private.require_moderator();
  v_report public.reports;
begin
  if p_status is null or p_status not in ('reviewed', 'actioned') then
    raise exception 'invalid_input';
  end if;
  select * into v_report from public.reports where id = p_report_id for no key update;
  if not found or v_moderator = any (private.reported_people(v_report)) then
    raise exception 'not_allowed';
  end if;
  if v_report.status = 'actioned' or v_report.status = p_status then
    raise exception 'wrong_state';
  end if;
  update public.reports set status = p_status, reviewed_at = clock_timestamp() where id = p_report_id;
  if v_report.reporter_id is not null then
    perform private.notify(v_report.reporter_id, 'report_resolved', null, null, null, null,
      jsonb_build_object('outcome', p_status));
  end if;
end
$$;
grant execute on function public.resolve_report to authenticated;

create function public.moderate_remove_listing(p_listing_id uuid) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_moderator uuid := private.require_moderator();
  v_listing public.listings;
begin
  select * into v_listing from public.listings where id = p_listing_id and seller_id <> v_moderator for no key update;
  if not found then
    raise exception 'not_allowed';
  end if;
  if v_listing.status in ('removed', 'deleted') then
    raise exception 'wrong_state';
  end if;
  update public.listings set status = 'removed' where id = p_listing_id;
  perform private.notify(v_listing.seller_id, 'listing_removed', null, p_listing_id, null, null, null);
end
$$;
grant execute on function public.moderate_remove_listing to authenticated;

create function public.moderate_set_user_suspension(
  p_user_id uuid, p_suspended boolean, p_reason text default null, p_days int default null
) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_moderator uuid := private.require_moderator();
  v_now timestamptz;
  v_until timestamptz;
  v_current_id uuid;
begin
  if p_suspended is null or p_days not between 1 and 3650
    or p_reason not in ('spam', 'scam', 'prohibited', 'offensive', 'other') then
    raise exception 'invalid_input';
  end if;
  -- Suspensions of one person and the appeals against them take turns here.
  perform from public.profiles where id = p_user_id and id <> v_moderator for no key update;
  if not found then
    raise exception 'not_allowed';
  end if;
  v_now := clock_timestamp();
  if not p_suspended then
    perform private.settle_appeal(a, true, null, v_moderator)
    from private.appeals a
    join private.suspensions_in_force s on s.id = a.suspension_id
    where s.user_id = p_user_id and a.status = 'open';
    update private.suspensions_in_force set lifted_at = v_now where user_id = p_user_id;
    return;
  end if;

  v_until := v_now + make_interval(hours => 24 * p_days);
  select id into v_current_id from private.suspension_of(p_user_id);
  if found then
    -- The row in force stays; the later end holds, and no end is the latest.
    update private.suspensions
    set suspended_until = case when v_until is not null then greatest(suspended_until, v_until) end
    where id = v_current_id and suspended_until is not null;
    return;
  end if;
  insert into private.suspensions (user_id, suspended_at, suspended_until, reason, created_by)
  values (p_user_id, v_now, v_until, p_reason, v_moderator);
  -- Nobody could go on with a buyer who can't write back. What a seller has offered waits for the answer.
  update public.listing_offers set status = 'expired'
  where buyer_id = p_user_id and created_by = p_user_id and status = 'pending';
  perform private.notify(p_user_id, 'account_suspended', null, null, null, null,
    jsonb_build_object('reason', p_reason));
end
$$;
grant execute on function public.moderate_set_user_suspension to authenticated;
