-- Locks a pending offer of the caller's, its listing first, or says why it cannot be answered.
create function private.lock_pending_offer(p_offer_id uuid) returns public.listing_offers
language plpgsql security definer set search_path = ''
as $$
declare
  v_caller uuid := private.require_caller();
  v_offer public.listing_offers;
  v_listing_status text;
begin
  select * into v_offer from public.listing_offers
  where id = p_offer_id and v_caller in (buyer_id, seller_id);
  if not found then
    raise exception 'not_offer_participant';
  end if;
  select status into v_listing_status from public.listings where id = v_offer.listing_id for no key update;
  select * into v_offer from public.listing_offers where id = p_offer_id for no key update;
  -- What ended the listing has also expired its offers, and a new one would be refused.
  if v_offer.status in ('pending', 'expired') and v_listing_status in ('sold', 'deleted', 'removed') then
    raise exception 'listing_is_not_active';
  end if;
  if v_offer.status = 'expired' or (v_offer.status = 'pending' and v_offer.expires_at <= clock_timestamp()) then
    raise exception 'offer_expired';
  end if;
  if v_offer.status is distinct from 'pending' then
    raise exception 'offer_already_resolved';
  end if;
  return v_offer;
end
$$;

create function private.require_offer_amount(p_amount_mxn int) returns void
language plpgsql immutable set search_path = ''
as $$
begin
  if p_amount_mxn is null or p_amount_mxn not between 1 and 10000000 then
    raise exception 'invalid_offer_amount';
  end if;
end
$$;

-- A new pending offer with its card in the chat.
create function private.place_offer(
  p_conversation_id uuid, p_by uuid, p_amount_mxn int, p_parent_offer_id uuid, p_event text, p_now timestamptz
) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_offer_id uuid;
begin
  perform private.use_quota(p_by, 'offer', private.setting('offers_an_hour'), 3600, 'rate_limited');
  insert into public.listing_offers
    (listing_id, conversation_id, buyer_id, seller_id, created_by, amount_mxn, parent_offer_id, expires_at, created_at)
  select listing_id, id, buyer_id, seller_id, p_by, p_amount_mxn, p_parent_offer_id,
    p_now + make_interval(hours => private.setting('offer_hours')), p_now
  from public.conversations where id = p_conversation_id
  returning id into v_offer_id;
  perform private.post_card(p_conversation_id, p_by, 'offer', p_event, v_offer_id, p_now);
end
$$;

create function public.make_offer(p_listing_id uuid, p_amount_mxn int) returns uuid
language plpgsql security definer set search_path = ''
as $$
declare
  v_caller uuid := private.require_caller();
  v_now timestamptz;
  v_listing public.listings;
  v_conversation_id uuid;
begin
  perform private.require_offer_amount(p_amount_mxn);
  select * into v_listing from public.listings where id = p_listing_id for no key update;
  if v_listing.seller_id = v_caller then
    raise exception 'not_offer_participant';
  end if;
  perform private.require_contact(v_caller, v_listing.seller_id);
  perform private.require_on_sale(v_listing);

  v_conversation_id := private.open_conversation(v_listing, v_caller);
  v_now := private.next_message_time(v_conversation_id);
  update public.listing_offers set status = 'expired'
  where conversation_id = v_conversation_id and status = 'pending' and expires_at <= v_now;
  if exists (select from public.listing_offers where conversation_id = v_conversation_id and status = 'pending') then
    raise exception 'offer_already_pending';
  end if;

  perform private.place_offer(v_conversation_id, v_caller, p_amount_mxn, null, 'created', v_now);
  perform private.notify(v_listing.seller_id, 'offer_received', v_caller, p_listing_id, v_conversation_id, null,
    jsonb_build_object('amount', p_amount_mxn));
  return v_conversation_id;
end
$$;
grant execute on function public.make_offer to authenticated;

-- Declining and withdrawing go on in any case; a deal with somebody who can't write back does not.
create function private.require_open_deal(p_caller uuid, p_offer public.listing_offers) returns void
language plpgsql stable security definer set search_path = ''
as $$
begin
  perform private.require_contact(p_caller, p_offer.created_by);
  perform private.require_on_sale(l) from public.listings l where l.id = p_offer.listing_id;
end
$$;

create function public.respond_to_offer(p_offer_id uuid, p_accept boolean) returns uuid
language plpgsql security definer set search_path = ''
as $$
declare
  v_caller uuid := private.require_caller();
  v_offer public.listing_offers := private.lock_pending_offer(p_offer_id);
  v_now timestamptz := private.next_message_time(v_offer.conversation_id);
  v_answer text := case when p_accept then 'accepted' else 'rejected' end;
begin
  if v_offer.created_by = v_caller then
    raise exception 'not_your_turn';
  end if;
  if p_accept is null then
    raise exception 'invalid_input';
  end if;
  if p_accept then
    perform private.require_open_deal(v_caller, v_offer);
    update public.listings set status = 'reserved' where id = v_offer.listing_id;
    insert into public.listing_handoffs (listing_id, offer_id, conversation_id, seller_id, buyer_id, created_at)
    values (v_offer.listing_id, v_offer.id, v_offer.conversation_id, v_offer.seller_id, v_offer.buyer_id, v_now);
  end if;
  update public.listing_offers set status = v_answer, responded_at = v_now where id = v_offer.id;
  perform private.post_card(v_offer.conversation_id, v_caller, 'offer', v_answer, v_offer.id, v_now);
  perform private.notify(v_offer.created_by, 'offer_' || v_answer, v_caller,
    v_offer.listing_id, v_offer.conversation_id, null, null);
  return v_offer.conversation_id;
end
$$;
grant execute on function public.respond_to_offer to authenticated;

create function public.counter_offer(p_offer_id uuid, p_amount_mxn int) returns uuid
language plpgsql security definer set search_path = ''
as $$
declare
  v_caller uuid := private.require_caller();
  v_offer public.listing_offers := private.lock_pending_offer(p_offer_id);
  v_now timestamptz := private.next_message_time(v_offer.conversation_id);
begin
  if v_offer.created_by = v_caller then
    raise exception 'not_your_turn';
  end if;
  perform private.require_open_deal(v_caller, v_offer);
  perform private.require_offer_amount(p_amount_mxn);

  update public.listing_offers set status = 'countered', responded_at = v_now where id = v_offer.id;
  perform private.place_offer(v_offer.conversation_id, v_caller, p_amount_mxn, v_offer.id, 'countered', v_now);
  perform private.notify(v_offer.created_by, 'offer_countered', v_caller,
    v_offer.listing_id, v_offer.conversation_id, null, jsonb_build_object('amount', p_amount_mxn));
  return v_offer.conversation_id;
end
$$;
grant execute on function public.counter_offer to authenticated;

create function public.withdraw_offer(p_offer_id uuid) returns uuid
language plpgsql security definer set search_path = ''
as $$
declare
  v_caller uuid := private.require_caller();
  v_offer public.listing_offers := private.lock_pending_offer(p_offer_id);
  v_now timestamptz := private.next_message_time(v_offer.conversation_id);
begin
  if v_offer.created_by <> v_caller then
    raise exception 'not_offer_author';
  end if;
  update public.listing_offers set status = 'withdrawn', responded_at = v_now where id = v_offer.id;
  perform private.post_card(v_offer.conversation_id, v_caller, 'offer', 'withdrawn', v_offer.id, v_now);
  return v_offer.conversation_id;
end
$$;
grant execute on function public.withdraw_offer to authenticated;
