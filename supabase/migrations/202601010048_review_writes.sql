-- Whole days would stretch and shrink with daylight saving time, so the windows are in hours:
-- 720 to rate a sale, 168 for the other side to follow, 24 to edit.

create function private.replace_review_photos(p_review_id uuid, p_photos jsonb) returns text[]
language plpgsql security definer set search_path = ''
as $$
declare
  v_former text[];
begin
  select array_agg(storage_path order by sort_order) into v_former
  from public.listing_review_photos where review_id = p_review_id;
  delete from public.listing_review_photos where review_id = p_review_id;
  insert into public.listing_review_photos (review_id, storage_path, width, height, sort_order)
  select p_review_id, storage_path, private.pixels_or_null(width), private.pixels_or_null(height),
    row_number() over (order by sort_order) - 1
  from jsonb_to_recordset(p_photos) as photo (storage_path text, width int, height int, sort_order int);
  return array(
    select path from unnest(v_former) path
    where path not in (select storage_path from public.listing_review_photos where review_id = p_review_id)
  );
end
$$;

create function private.are_review_photos(p_photos jsonb, p_folder text) returns boolean
language plpgsql immutable set search_path = ''
as $$
begin
  if jsonb_typeof(p_photos) <> 'array' or jsonb_array_length(p_photos) > 6 then
    return false;
  end if;
  return (
    select coalesce(bool_and(private.is_photo_path(photo ->> 'storage_path', p_folder) is true), true)
      and count(distinct photo ->> 'storage_path') = count(*)
    from jsonb_array_elements(p_photos) photo
  );
end
$$;

create function public.create_or_update_review(
  p_sale_id uuid, p_rating int, p_body text default null,
  p_photos jsonb default '[]', p_tag_ids int[] default '{}'
) returns jsonb
language plpgsql security definer set search_path = ''
as $$
declare
  v_caller uuid := private.require_caller();
  v_sale public.listing_sales;
  v_rated_id uuid;
  v_rated_role text;
  v_body text := nullif(btrim(p_body, E' \t\r\n'), '');
  v_tag_ids int[] := array(select distinct id from unnest(p_tag_ids) id order by id);
  v_review public.listing_reviews;
  v_was_automatic boolean;
  v_is_unchanged boolean;
  v_now timestamptz;
  v_removed_paths text[];
begin
  select * into v_sale from public.listing_sales
  where id = p_sale_id and v_caller in (buyer_id, seller_id)
  for no key update;
  if not found then
    raise exception 'not_allowed';
  end if;
  v_rated_id := case v_caller when v_sale.buyer_id then v_sale.seller_id else v_sale.buyer_id end;
  v_rated_role := case v_caller when v_sale.buyer_id then 'seller' else 'buyer' end;
  p_photos := coalesce(nullif(p_photos, 'null'), '[]');

  if p_rating is null or p_rating not between 1 and 5
    or char_length(v_body) > 1000
    or not private.are_review_photos(p_photos, 'review/' || v_caller || '/' || p_sale_id || '/')
    or cardinality(v_tag_ids) > 5
    or cardinality(v_tag_ids) <> (
      select count(*) from public.review_tags
      where id = any (v_tag_ids) and applies_to in (v_rated_role, 'both')
    ) then
    raise exception 'invalid_input';
  end if;

  v_now := private.next_message_time(v_sale.conversation_id);
  select * into v_review from public.listing_reviews where sale_id = p_sale_id and reviewer_id = v_caller;
  v_was_automatic := v_review.source = 'auto';
  v_is_unchanged := v_review.source = 'member'
    and v_review.rating = p_rating
    and v_review.body is not distinct from v_body
    and v_tag_ids = array(select tag_id from public.listing_review_tags where review_id = v_review.id order by tag_id)
    and array(
      select storage_path from jsonb_to_recordset(p_photos) as photo (storage_path text, sort_order int) order by sort_order
    ) = array(
      select storage_path from public.listing_review_photos where review_id = v_review.id order by sort_order
    );
  if v_is_unchanged then
    return jsonb_build_object('removed_paths', '{}'::text[]);  -- sent again after a lost answer
  end if;
  if v_review.id is not null then
    if v_now > v_review.created_at + interval '24 hours' then
      raise exception 'review_edit_window_expired';
    end if;
    update public.listing_reviews
    set rating = p_rating, body = v_body, source = 'member', updated_at = v_now
    where id = v_review.id;
  else
    if v_sale.review_window_started_at is null and v_now > v_sale.sold_at + interval '720 hours' then
      raise exception 'review_submission_window_expired';
    end if;
    insert into public.listing_reviews
      (sale_id, listing_id, reviewer_id, reviewee_id, rating, body, created_at, updated_at)
    values (p_sale_id, v_sale.listing_id, v_caller, v_rated_id, p_rating, v_body, v_now, v_now)
    returning * into v_review;
    if v_sale.review_window_started_at is null then
      update public.listing_sales set review_window_started_at = v_now where id = p_sale_id;
    else
      update public.listing_reviews set revealed_at = v_now where sale_id = p_sale_id and revealed_at is null;
    end if;
    perform private.post_card(v_sale.conversation_id, v_caller, 'review', null, v_review.id, v_now);
  end if;

  v_removed_paths := private.replace_review_photos(v_review.id, p_photos);
  delete from public.listing_review_tags where review_id = v_review.id;
  insert into public.listing_review_tags (review_id, tag_id) select v_review.id, id from unnest(v_tag_ids) id;

  if v_was_automatic is not false then
    perform private.notify(v_rated_id, 'review_received', v_caller,
      v_sale.listing_id, v_sale.conversation_id, p_sale_id, null);
  end if;
  return jsonb_build_object('removed_paths', v_removed_paths);
end
$$;
grant execute on function public.create_or_update_review to authenticated;
