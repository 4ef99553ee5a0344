-- Jobs may run twice, and pass over rows that somebody is just changing.

create function private.expire_offers() returns void
language sql security definer set search_path = ''
as $$
  update public.listing_offers set status = 'expired'
  where id in (
    select id from public.listing_offers
    where status = 'pending' and expires_at <= clock_timestamp()
    for no key update skip locked
  );
$$;

-- A week after the first rating of a sale, the side that did not rate gives five stars.
create function private.settle_reviews() returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_sale public.listing_sales;
  v_silent_id uuid;
  v_review_id uuid;
  v_now timestamptz;
  v_settled uuid[] := '{}';
begin
  perform private.wait_for_account_deletion();
  for v_sale in
    select s.* from public.listing_reviews r
    join public.listing_sales s on s.id = r.sale_id
    where r.revealed_at is null and s.review_window_started_at <= clock_timestamp() - interval '168 hours'
    order by s.id
    for no key update of s skip locked
  loop
    select side into v_silent_id from unnest(array[v_sale.buyer_id, v_sale.seller_id]) side
    where not exists (select from public.listing_reviews where sale_id = v_sale.id and reviewer_id = side);
    if found then
      v_now := private.next_message_time(v_sale.conversation_id);
      insert into public.listing_reviews
        (sale_id, listing_id, reviewer_id, reviewee_id, rating, source, created_at, updated_at)
      values (v_sale.id, v_sale.listing_id, v_silent_id,
        case v_silent_id when v_sale.buyer_id then v_sale.seller_id else v_sale.buyer_id end,
        5, 'auto', v_now, v_now)
      returning id into v_review_id;
      perform private.post_card(v_sale.conversation_id, v_silent_id, 'review', null, v_review_id, v_now);
    end if;
    v_settled := v_settled || v_sale.id;
  end loop;
  -- All at once and last: it locks the stats of everybody concerned, in one order.
  update public.listing_reviews set revealed_at = clock_timestamp()
  where sale_id = any (v_settled) and revealed_at is null;
end
$$;
