create function private.require_moderator() returns uuid
language plpgsql volatile security definer set search_path = ''
as $$
declare
  v_caller uuid := private.require_caller();
begin
  if not public.is_moderator() then
    raise exception 'not_allowed';
  end if;
  return v_caller;
end
$$;

-- The suspension in force, or no row: the app takes any start it is given for "suspended".
create function private.suspension_of(p_user_id uuid) returns setof private.suspensions
language sql stable security definer set search_path = ''
as $$
  select * from private.suspensions_in_force
  where user_id = p_user_id
  order by suspended_until desc nulls first, suspended_at
  limit 1;
$$;

-- What a report is about, as the moderators' queue shows it; null when it is gone.
create function private.report_target(p_type text, p_id uuid) returns jsonb
language plpgsql stable security definer set search_path = ''
as $$
begin
  return case p_type
    when 'listing' then (
      select jsonb_build_object(
        'title', l.title, 'priceMxn', l.price_mxn, 'status', l.status, 'coverPhotoPath', private.cover_path(l.id),
        'sellerId', l.seller_id, 'sellerUsername', seller.username,
        'sellerSuspendedAt', (select suspended_at from private.suspension_of(l.seller_id)))
      from public.listings l
      join public.profiles seller on seller.id = l.seller_id
      where l.id = p_id)
    when 'user' then (
      select jsonb_build_object(
        'username', username, 'displayName', display_name, 'avatarUrl', avatar_url,
        'suspendedAt', (select suspended_at from private.suspension_of(p_id)))
      from public.profiles
      where id = p_id)
    when 'message' then (
      select jsonb_build_object(
        'body', m.body, 'senderId', m.sender_id, 'senderUsername', sender.username, 'listingTitle', l.title)
      from public.messages m
      join public.profiles sender on sender.id = m.sender_id
      join public.conversations c on c.id = m.conversation_id
      join public.listings l on l.id = c.listing_id
      where m.id = p_id)
    when 'sale' then (
      select jsonb_build_object(
        'listingId', s.listing_id, 'listingTitle', l.title, 'amountMxn', coalesce(o.amount_mxn, l.price_mxn),
        'soldAt', s.sold_at, 'coverPhotoPath', private.cover_path(l.id), 'conversationId', s.conversation_id,
        'buyerId', s.buyer_id, 'buyerUsername', buyer.username,
        'buyerSuspendedAt', (select suspended_at from private.suspension_of(s.buyer_id)),
        'sellerId', s.seller_id, 'sellerUsername', seller.username,
        'sellerSuspendedAt', (select suspended_at from private.suspension_of(s.seller_id)))
      from public.listing_sales s
      join public.listings l on l.id = s.listing_id
      join public.profiles buyer on buyer.id = s.buyer_id
      join public.profiles seller on seller.id = s.seller_id
      left join public.listing_offers o on o.id = s.offer_id
      where s.id = p_id)
    when 'handoff' then (
      -- The queue shows two lines, and a long title would leave the names no room.
      select jsonb_build_object('body', concat_ws(' · ',
        regexp_replace(l.title, '(.{40}).+', '\1…'),
        format('@%s, @%s', seller.username, buyer.username)))
      from public.listing_handoffs h
      join public.listings l on l.id = h.listing_id
      join public.profiles seller on seller.id = h.seller_id
      join public.profiles buyer on buyer.id = h.buyer_id
      where h.id = p_id)
  end;
end
$$;

create function public.moderation_queue(
  p_status text default null, p_limit int default 100, p_source text default null,
  p_severity text default null, p_report_id uuid default null
) returns table (
  id uuid, status text, reason text, target_type text, target_id uuid, details text,
  reporter_id uuid, reporter_username text, source text, severity text,
  created_at timestamptz, reviewed_at timestamptz, target jsonb
)
language plpgsql stable security definer set search_path = ''
as $$
#variable_conflict use_column
declare
  v_moderator uuid := private.require_moderator();
begin
  -- Everybody's first open report, then everybody's second, so that nobody's many hide the others'. The
  -- oldest lead, so that none is left behind; after them the newest of those that are closed.
  return query
  select
    r.id, r.status, r.reason, r.target_type, r.target_id, r.details,
    r.reporter_id, reporter.username, r.source, r.severity,
    r.created_at, r.reviewed_at, private.report_target(r.target_type, r.target_id)
  from (
    -- Sorted first, so that only the reports at the front are asked whom they are about.
    select (report).*, turn
    from (
      select
        reports as report,
        case status when 'open' then
          row_number() over (partition by status, coalesce(reporter_id, id) order by created_at, id)
        end as turn
      from public.reports
      where case when p_report_id is not null then id = p_report_id
        else (p_status is null or status = p_status)
          and (p_source is null or source = p_source)
          and (p_severity is null or severity = p_severity)
        end
      order by turn, case status when 'open' then created_at end, created_at desc, id
      offset 0
    ) sorted
    where v_moderator <> all (private.reported_people(report))
    limit least(greatest(coalesce(p_limit, 100), 1), 100)
  ) r
  left join public.profiles reporter on reporter.id = r.reporter_id
  order by r.turn, case r.status when 'open' then r.created_at end, r.created_at desc, r.id;
end
$$;
grant execute on function public.moderation_queue to authenticated;

-- Reports that bear on an appeal: about the listing, or about the person, what they published and
-- wrote, and their trades when the other party complained.
create function private.related_reports(p_appeal private.appeals) returns jsonb
language sql stable security definer set search_path = ''
as $$
  select coalesce(jsonb_agg(jsonb_build_object(
    'id', r.id, 'reason', r.reason, 'severity', r.severity, 'source', r.source,
    'details', r.details, 'createdAt', r.created_at) order by r.created_at desc, r.id), '[]')
  from public.reports r
  join (
    select 'listing' as type, p_appeal.subject_id as id, null::uuid as other_party
    where p_appeal.subject_type = 'listing'
    union all select 'user', p_appeal.user_id, null where p_appeal.subject_type = 'suspension'
    union all select 'listing', id, null from public.listings
      where p_appeal.subject_type = 'suspension' and seller_id = p_appeal.user_id
    union all select 'message', id, null from public.messages
      where p_appeal.subject_type = 'suspension' and sender_id = p_appeal.user_id
    union all select 'sale', id, case buyer_id when p_appeal.user_id then seller_id else buyer_id end
      from public.listing_sales
      where p_appeal.subject_type = 'suspension' and p_appeal.user_id in (buyer_id, seller_id)
    union all select 'handoff', id, case buyer_id when p_appeal.user_id then seller_id else buyer_id end
      from public.listing_handoffs
      where p_appeal.subject_type = 'suspension' and p_appeal.user_id in (buyer_id, seller_id)
  ) subject on subject.type = r.target_type and subject.id = r.target_id
    and (subject.other_party is null or subject.other_party = r.reporter_id);
$$;

create function public.moderation_appeals(
  p_status text default null, p_limit int default 100, p_appeal_id uuid default null
) returns table (
  id uuid, user_id uuid, username text, display_name text, avatar_url text, status text, body text,
  created_at timestamptz, reviewed_at timestamptz, moderator_note text,
  subject_type text, subject_id uuid, subject jsonb, related_reports jsonb
)
language plpgsql stable security definer set search_path = ''
as $$
#variable_conflict use_column
declare
  v_moderator uuid := private.require_moderator();
begin
  return query
  select
    a.id, a.user_id, p.username, p.display_name, p.avatar_url, a.status, a.body,
    a.created_at, a.reviewed_at, a.moderator_note,
    a.subject_type, a.subject_id,
    case a.subject_type
      when 'listing' then (
        select jsonb_build_object('title', l.title, 'priceMxn', l.price_mxn, 'status', l.status,
          'coverPhotoPath', private.cover_path(l.id))
        from public.listings l where l.id = a.subject_id)
      else (
        select jsonb_build_object('suspensionReason', s.reason, 'suspendedUntil', s.suspended_until,
          'suspensionNote', s.note)
        from private.suspensions s where s.id = a.suspension_id)
    end,
    private.related_reports(a)
  from (
    select * from private.appeals
    where case when p_appeal_id is not null then id = p_appeal_id else p_status is null or status = p_status end
      and user_id <> v_moderator
    order by case status when 'open' then created_at end, created_at desc, id
    limit least(greatest(coalesce(p_limit, 100), 1), 100)
  ) a
  join public.profiles p on p.id = a.user_id
  order by case a.status when 'open' then a.created_at end, a.created_at desc, a.id;
end
$$;
grant execute on function public.moderation_appeals to authenticated;
