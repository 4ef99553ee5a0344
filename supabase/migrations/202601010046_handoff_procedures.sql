-- Locks a hand-off of the caller's, its listing first.
create function private.lock_handoff(p_handoff_id uuid) returns public.listing_handoffs
language plpgsql security definer set search_path = ''
as $$
declare
  v_caller uuid := private.require_caller();
  v_handoff public.listing_handoffs;
begin
  select * into v_handoff from public.listing_handoffs
  where id = p_handoff_id and v_caller in (buyer_id, seller_id);
  if not found then
    raise exception 'not_allowed';
  end if;
  perform from public.listings where id = v_handoff.listing_id for no key update;
  select * into v_handoff from public.listing_handoffs where id = p_handoff_id for no key update;
  if not found then
    raise exception 'not_allowed';  -- the other party has just deleted the account
  end if;
  return v_handoff;
end
$$;

create function public.mark_handoff_delivered(p_handoff_id uuid) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_handoff public.listing_handoffs := private.lock_handoff(p_handoff_id);
  v_now timestamptz := private.next_message_time(v_handoff.conversation_id);
begin
  if v_handoff.seller_id <> auth.uid() then
    raise exception 'not_allowed';
  end if;
  if v_handoff.status <> 'arranging' then
    raise exception 'wrong_state';
  end if;
  update public.listing_handoffs set status = 'awaiting_buyer', delivered_at = v_now where id = v_handoff.id;
  perform private.post_card(v_handoff.conversation_id, v_handoff.seller_id, 'handoff', 'delivered', v_handoff.id, v_now);
end
$$;
grant execute on function public.mark_handoff_delivered to authenticated;

create function public.confirm_handoff_received(p_handoff_id uuid) returns uuid
language plpgsql security definer set search_path = ''
as $$
declare
  v_handoff public.listing_handoffs := private.lock_handoff(p_handoff_id);
  v_now timestamptz := private.next_message_time(v_handoff.conversation_id);
  v_sale_id uuid;
begin
  if v_handoff.buyer_id <> auth.uid() then
    raise exception 'not_allowed';
  end if;
  if v_handoff.status <> 'awaiting_buyer' then
    raise exception 'wrong_state';
  end if;
  update public.listing_handoffs set status = 'completed', confirmed_at = v_now where id = v_handoff.id;
  update public.listings
  set status = case status when 'reserved' then 'sold' else status end, was_sold = true
  where id = v_handoff.listing_id;
  update public.listing_offers set status = 'expired' where listing_id = v_handoff.listing_id and status = 'pending';
  insert into public.listing_sales
    (listing_id, conversation_id, offer_id, buyer_id, seller_id, sold_at, title, cover_path)
  select id, v_handoff.conversation_id, v_handoff.offer_id, v_handoff.buyer_id, v_handoff.seller_id, v_now,
    title, private.cover_path(id)
  from public.listings
  where id = v_handoff.listing_id
  returning id into v_sale_id;
  perform private.post_card(v_handoff.conversation_id, v_handoff.buyer_id, 'handoff', 'confirmed', v_handoff.id, v_now);
  perform private.notify(v_handoff.seller_id, 'listing_sold', v_handoff.buyer_id,
    v_handoff.listing_id, v_handoff.conversation_id, v_sale_id, null);
  return v_sale_id;
end
$$;
grant execute on function public.confirm_handoff_received to authenticated;

-- Calls off a hand-off that the caller has locked; a held listing is for sale again.
create function private.release_handoff(p_handoff public.listing_handoffs, p_by uuid) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_now timestamptz := private.next_message_time(p_handoff.conversation_id);
begin
  update public.listing_handoffs set status = 'cancelled', cancelled_at = v_now where id = p_handoff.id;
  update public.listing_offers set status = 'withdrawn' where id = p_handoff.offer_id;
  update public.listings set status = 'active' where id = p_handoff.listing_id and status = 'reserved';
  perform private.post_card(p_handoff.conversation_id, p_by, 'handoff', 'cancelled', p_handoff.id, v_now);
  -- Its offer makes the other side's open chat read the listing again.
  perform private.post_card(p_handoff.conversation_id, p_by, 'offer', 'released', p_handoff.offer_id,
    v_now + interval '1 millisecond');
end
$$;

create function public.cancel_handoff(p_handoff_id uuid) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_handoff public.listing_handoffs := private.lock_handoff(p_handoff_id);
begin
  if v_handoff.status <> 'arranging' then
    raise exception 'wrong_state';
  end if;
  perform private.release_handoff(v_handoff, auth.uid());
end
$$;
grant execute on function public.cancel_handoff to authenticated;

-- A listing that is deleted or removed ends what was being arranged. Once the item is delivered,
-- the buyer can still confirm.
create function private.close_deals() returns trigger
language plpgsql security definer set search_path = ''
as $$
declare
  v_handoff public.listing_handoffs;
begin
  update public.listing_offers set status = 'expired' where listing_id = new.id and status = 'pending';
  select * into v_handoff from public.listing_handoffs
  where listing_id = new.id and status = 'arranging'
  for no key update;
  if found then
    perform private.release_handoff(v_handoff, v_handoff.seller_id);
  end if;
  return null;
end
$$;
create trigger close_deals after update of status on public.listings
  for each row when (new.status in ('deleted', 'removed') and old.status <> new.status)
  execute function private.close_deals();
