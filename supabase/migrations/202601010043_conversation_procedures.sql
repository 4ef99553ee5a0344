-- Refuses new contact from suspended people and between people of whom one has blocked the other.
create function private.require_contact(p_from uuid, p_to uuid) returns void
language plpgsql stable security definer set search_path = ''
as $$
begin
  if private.is_suspended(p_from) then
    raise exception 'user_suspended';
  end if;
  if private.is_blocked(p_from, p_to) then
    raise exception 'blocked';
  end if;
end
$$;

create function private.require_on_sale(p_listing public.listings) returns void
language plpgsql stable security definer set search_path = ''
as $$
begin
  if p_listing.status is distinct from 'active' or private.is_suspended(p_listing.seller_id) then
    raise exception 'listing_is_not_active';
  end if;
end
$$;

-- The buyer's conversation about a listing that the caller has locked, a new one if need be.
create function private.open_conversation(p_listing public.listings, p_buyer_id uuid) returns uuid
language plpgsql security definer set search_path = ''
as $$
declare
  v_now timestamptz := clock_timestamp();
  v_id uuid;
begin
  select id into v_id from public.conversations where listing_id = p_listing.id and buyer_id = p_buyer_id;
  if v_id is null then
    perform private.use_quota(p_buyer_id, 'conversation', private.setting('conversations_an_hour'), 3600, 'rate_limited');
    insert into public.conversations
      (listing_id, buyer_id, seller_id, last_message_at, buyer_last_read_at, seller_last_read_at)
    values (p_listing.id, p_buyer_id, p_listing.seller_id, v_now, v_now, v_now)
    returning id into v_id;
  end if;
  return v_id;
end
$$;

create function public.get_or_create_conversation(p_listing_id uuid) returns uuid
language plpgsql security definer set search_path = ''
as $$
declare
  v_caller uuid := private.require_caller();
  v_listing public.listings;
  v_id uuid;
begin
  select id into v_id from public.conversations where listing_id = p_listing_id and buyer_id = v_caller;
  if found then
    return v_id;
  end if;
  select * into v_listing from public.listings where id = p_listing_id for no key update;
  if v_listing.seller_id = v_caller then
    raise exception 'not_allowed';
  end if;
  perform private.require_on_sale(v_listing);
  perform private.require_contact(v_caller, v_listing.seller_id);
  return private.open_conversation(v_listing, v_caller);
end
$$;
grant execute on function public.get_or_create_conversation to authenticated;

-- Up to the newest message that the caller has seen; without a time, to the last one. Both sides can
-- read these times, so they tell of messages only, and looking in again writes nothing.
create function public.mark_conversation_read(p_conversation_id uuid, p_read_until timestamptz default null)
returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_caller uuid := private.require_caller();
  v_until timestamptz;
begin
  select least(p_read_until, last_message_at) into v_until
  from public.conversations where id = p_conversation_id and v_caller in (buyer_id, seller_id);
  if not found then
    raise exception 'not_allowed';
  end if;
  update public.conversations set buyer_last_read_at = v_until
  where id = p_conversation_id and buyer_id = v_caller and buyer_last_read_at < v_until;
  update public.conversations set seller_last_read_at = v_until
  where id = p_conversation_id and seller_id = v_caller and seller_last_read_at < v_until;
end
$$;
grant execute on function public.mark_conversation_read to authenticated;

-- One row for every conversation: the app shows 1 where a row is missing. In the order of the list of
-- chats, because the data API cuts both off at 1000 rows.
create function public.conversation_unread_counts() returns table (conversation_id uuid, unread int)
language plpgsql stable security definer set search_path = ''
as $$
#variable_conflict use_column
declare
  v_caller uuid := private.require_caller();
begin
  return query
  select c.id, (
    select count(*)::int from public.messages m
    where m.conversation_id = c.id and m.sender_id <> v_caller
      and m.created_at > case v_caller when c.buyer_id then c.buyer_last_read_at else c.seller_last_read_at end
  )
  from public.conversations c
  where c.buyer_id = v_caller or c.seller_id = v_caller
  order by c.last_message_at desc;
end
$$;
grant execute on function public.conversation_unread_counts to authenticated;
