create function private.refresh_response_stats(p_profile_id uuid) returns void
language plpgsql security definer set search_path = ''
as $$
begin
  -- Locked first, so that replies in two chats at once are both counted.
  perform from public.profile_response_stats where profile_id = p_profile_id for no key update;
  update public.profile_response_stats
  set (responded_count, median_response_seconds) = (
    select count(*)::int, percentile_cont(0.5) within group (order by seller_first_reply_seconds)
    from public.conversations
    where seller_id = p_profile_id and seller_first_reply_seconds is not null
  )
  where profile_id = p_profile_id;
end
$$;

-- Conversations vanish with an account. Stats of people who stay are corrected; a row that names
-- the vanishing profile must never be inserted here, or the account could not be deleted.
create function private.forget_responses() returns trigger
language plpgsql security definer set search_path = ''
as $$
begin
  perform private.refresh_response_stats(s.seller_id)
  from (
    select distinct g.seller_id
    from gone g
    join public.profiles p on p.id = g.seller_id
    where g.seller_first_reply_seconds is not null
    order by g.seller_id
  ) s;
  return null;
end
$$;
create trigger forget_responses after delete on public.conversations
  referencing old table as gone for each statement execute function private.forget_responses();
