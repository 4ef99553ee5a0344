create function private.can_report(p_user_id uuid, p_target_type text, p_target_id uuid) returns boolean
language plpgsql stable security definer set search_path = ''
as $$
begin
  return case p_target_type
    when 'listing' then exists (
      select from public.listings l where l.id = p_target_id and private.can_read_listing(l))
    when 'user' then exists (select from public.profiles where id = p_target_id)
    when 'message' then exists (
      select from public.messages m
      join public.conversations c on c.id = m.conversation_id
      where m.id = p_target_id and p_user_id in (c.buyer_id, c.seller_id))
    when 'sale' then exists (
      select from public.listing_sales where id = p_target_id and p_user_id in (buyer_id, seller_id))
    when 'handoff' then exists (
      select from public.listing_handoffs where id = p_target_id and p_user_id in (buyer_id, seller_id))
    else false
  end;
end
$$;

create function private.check_report() returns trigger
language plpgsql security definer set search_path = ''
as $$
begin
  if new.reporter_id is distinct from auth.uid() then
    raise exception 'not_allowed';
  end if;
  if char_length(new.details) > 1000 or coalesce(new.reason <> all (
    case when new.target_type in ('sale', 'handoff')
      then array['not_received', 'not_as_described', 'scam', 'other']
      else array['spam', 'scam', 'prohibited', 'offensive', 'other']
    end), true) then
    raise exception 'invalid_input';
  end if;
  if not private.can_report(new.reporter_id, new.target_type, new.target_id) then
    raise exception 'not_allowed';
  end if;
  perform private.use_quota(new.reporter_id, 'report', private.setting('reports_a_day'), 86400, 'rate_limited');
  new.severity := case
    when new.reason in ('scam', 'prohibited') then 'high'
    when new.reason in ('offensive', 'not_received', 'not_as_described') then 'medium'
    else 'low'
  end;
  return new;
end
$$;
create trigger check_report before insert on public.reports
  for each row when (current_user in ('anon', 'authenticated'))
  execute function private.check_report();

-- The people whom a report is about. As moderators they neither hear of it, nor see or decide it.
create function private.reported_people(p_report public.reports) returns uuid[]
language plpgsql stable security definer set search_path = ''
as $$
declare
  v_id uuid := p_report.target_id;
begin
  return coalesce(case p_report.target_type
    when 'user' then array[v_id]
    when 'listing' then (select array[seller_id] from public.listings where id = v_id)
    when 'message' then (select array[sender_id] from public.messages where id = v_id)
    when 'sale' then (select array[buyer_id, seller_id] from public.listing_sales where id = v_id)
    when 'handoff' then (select array[buyer_id, seller_id] from public.listing_handoffs where id = v_id)
  end, '{}');
end
$$;

create function private.announce_report() returns trigger
language plpgsql security definer set search_path = ''
as $$
begin
  perform private.notify_moderators('report_filed', jsonb_build_object('reason', new.reason),
    private.reported_people(new) || new.reporter_id);
  return null;
end
$$;
create trigger announce_report after insert on public.reports
  for each row execute function private.announce_report();
