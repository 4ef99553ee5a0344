-- Locks a chat and answers a time after everything written and read in it, so that its messages
-- stand in the order in which they become visible and none counts as read before it was seen.
create function private.next_message_time(p_conversation_id uuid) returns timestamptz
language sql volatile security definer set search_path = ''
as $$
  select greatest(
    clock_timestamp(),
    greatest(last_message_at, buyer_last_read_at, seller_last_read_at) + interval '1 millisecond'
  )
  from public.conversations
  where id = p_conversation_id
  for no key update;
$$;

create function private.is_valid_message(m public.messages) returns boolean
language sql stable set search_path = ''
as $$
  select coalesce(
    char_length(m.body) between 1 and 1000
    and (m.kind = 'location' or num_nonnulls(m.location_lat, m.location_lng, m.location_label, m.location_address) = 0)
    and (m.kind = 'image'
      or num_nonnulls(m.image_storage_path, m.image_width, m.image_height, m.image_size_bytes) = 0)
    and (m.kind = 'listing') = (m.shared_listing_id is not null)
    and case m.kind
      when 'text' then true
      when 'listing' then true
      when 'location' then m.location_lat between -90 and 90
        and m.location_lng between -180 and 180
        and coalesce(char_length(m.location_label), 0) <= 1000
        and coalesce(char_length(m.location_address), 0) <= 1000
      when 'image' then m.image_width > 0 and m.image_height > 0 and m.image_size_bytes > 0
        and private.is_photo_path(m.image_storage_path, m.conversation_id || '/' || m.sender_id || '/')
    end,
    false
  );
$$;

-- Messages that people write themselves.
create function private.check_message() returns trigger
language plpgsql security definer set search_path = ''
as $$
declare
  v_caller uuid := auth.uid();
  v_other uuid;
begin
  select case v_caller when buyer_id then seller_id else buyer_id end into v_other
  from public.conversations
  where id = new.conversation_id and v_caller in (buyer_id, seller_id);
  if v_other is null or new.sender_id is distinct from v_caller then
    raise exception 'not_allowed';
  end if;
  perform private.use_quota(v_caller, 'message', private.setting('messages_a_minute'), 60, 'rate_limit_messages');
  perform private.require_contact(v_caller, v_other);

  new.body := btrim(new.body, E' \t\r\n');
  if not private.is_valid_message(new) then
    raise exception 'invalid_input';
  end if;
  new.created_at := private.next_message_time(new.conversation_id);
  return new;
end
$$;
create trigger check_message before insert on public.messages
  for each row when (current_user in ('anon', 'authenticated'))
  execute function private.check_message();

-- Every message moves its conversation to the top of both lists.
create function private.update_conversation() returns trigger
language plpgsql security definer set search_path = ''
as $$
declare
  v_conversation public.conversations;
  v_is_buyer boolean;
  v_has_unread boolean;
  v_first_question timestamptz;
begin
  select * into v_conversation from public.conversations where id = new.conversation_id for no key update;
  v_is_buyer := new.sender_id = v_conversation.buyer_id;
  -- Sharing a listing into a chat must not mark it read.
  v_has_unread := exists (
    select from public.messages
    where conversation_id = new.conversation_id and sender_id <> new.sender_id
      and created_at > case when v_is_buyer then v_conversation.buyer_last_read_at
                            else v_conversation.seller_last_read_at end
  );
  update public.conversations
  set last_message_at = greatest(last_message_at, new.created_at),
      buyer_last_read_at = case when v_is_buyer and not v_has_unread
        then greatest(buyer_last_read_at, new.created_at) else buyer_last_read_at end,
      seller_last_read_at = case when not v_is_buyer and not v_has_unread
        then greatest(seller_last_read_at, new.created_at) else seller_last_read_at end
  where id = new.conversation_id;

  if not v_is_buyer and v_conversation.seller_first_reply_seconds is null then
    select min(created_at) into v_first_question
    from public.messages
    where conversation_id = new.conversation_id and sender_id = v_conversation.buyer_id;
    if v_first_question <= new.created_at then
      update public.conversations
      set seller_first_reply_seconds = extract(epoch from new.created_at - v_first_question)
      where id = new.conversation_id;
      insert into public.profile_response_stats (profile_id) values (v_conversation.seller_id)
      on conflict do nothing;
      perform private.refresh_response_stats(v_conversation.seller_id);
    end if;
  end if;
  return null;
end
$$;
create trigger update_conversation after insert on public.messages
  for each row execute function private.update_conversation();
