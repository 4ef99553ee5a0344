-- First the same item type, then the same subcategory, the same category, things nearby, the rest; each newest first.
create function private.similarity_step(p_listing public.listings, p_like public.listings, p_near int[]) returns int
language sql immutable set search_path = ''
return case
  when p_listing.item_type_id = p_like.item_type_id then 1
  when p_listing.subcategory_id = p_like.subcategory_id then 2
  when p_listing.category_id = p_like.category_id then 3
  when p_listing.city_id = any (p_near) then 4
  else 5
end;

create function private.similar_ids(
  p_viewer_id uuid,
  p_like      public.listings,
  p_near      int[],
  p_excluded  uuid[],
  p_limit     int
) returns uuid[]
language plpgsql stable
set search_path = ''
set plan_cache_mode = force_custom_plan  -- drops the conditions that a step doesn't have
as $$
declare
  v_ids uuid[] := '{}';
  v_first_step int := 1;
  v_last public.listings;
begin
  -- As in the home feed: go on below the middle one of the 200 rows that the app still names.
  if cardinality(p_excluded) >= 200 then
    select *
    into v_last
    from public.listings as listing
    where id in (
      select id
      from public.listings as named
      where id = any (p_excluded)
      order by private.similarity_step(named, p_like, p_near), sort_at desc, id desc
      limit 100
    )
    order by private.similarity_step(listing, p_like, p_near) desc, sort_at, id
    limit 1;
    v_first_step := coalesce(private.similarity_step(v_last, p_like, p_near), 1);
  end if;

  for v_step in v_first_step..5 loop
    v_ids := v_ids || array(
      select id
      from private.listings_for(p_viewer_id)
      where id <> p_like.id
        and id <> all (p_excluded)
        and (v_step <> 1 or item_type_id = p_like.item_type_id)
        and (v_step <> 2 or subcategory_id = p_like.subcategory_id)
        and (v_step <> 3 or category_id = p_like.category_id)
        and (v_step <> 4 or city_id = any (p_near))
        -- Without what an earlier step has. A row as a whole would keep to the table's columns of today.
        and (v_step <= 1 or (item_type_id = p_like.item_type_id) is not true)
        and (v_step <= 2 or (subcategory_id = p_like.subcategory_id) is not true)
        and (v_step <= 3 or (category_id = p_like.category_id) is not true)
        and (v_step <= 4 or (city_id = any (p_near)) is not true)
        and (v_last.id is null or v_step > v_first_step or (sort_at, id) < (v_last.sort_at, v_last.id))
      order by sort_at desc, id desc
      limit p_limit - cardinality(v_ids)
    );
    exit when cardinality(v_ids) >= p_limit;
  end loop;
  return v_ids;
end
$$;

create function public.recommend_similar_listings(
  p_listing_id  uuid,
  p_request_id  text,
  p_lat         float8 default null,
  p_lng         float8 default null,
  p_limit       int    default 12,
  p_exclude_ids text[] default null
)
returns table (
  id                        uuid,
  title                     text,
  price_mxn                 int,
  original_price_mxn        int,
  photo_paths               text[],
  cover_photo_width         int,
  cover_photo_height        int,
  seller_id                 uuid,
  seller_username           text,
  seller_display_name       text,
  seller_avatar_url         text,
  seller_rating_count       int,
  seller_positive_count     int,
  is_favorited              boolean,
  favorite_count            int,
  want_count                int,
  created_at                timestamptz,
  city_name                 text,
  meetup_place_name         text,
  distance_m                float8,
  category_id               int,
  subcategory_id            int,
  item_type_id              int,
  condition                 text,
  city_id                   int,
  meetup_place_address      text,
  recommendation_request_id text,
  recommendation_source     text
)
language plpgsql stable security definer
set search_path = ''
as $$
#variable_conflict use_column
declare
  v_like public.listings;
begin
  select * into v_like from public.listings where id = p_listing_id and status <> 'draft';
  if v_like.id is null then
    return;
  end if;
  return query
    select card.*, coalesce(left(p_request_id, 64), ''),  -- a long one would swell every row
      'similar'
    from private.listing_cards(
      private.similar_ids(
        auth.uid(),
        v_like,
        private.cities_near(coalesce(p_lat, v_like.lat), coalesce(p_lng, v_like.lng)),
        private.uuid_list(p_exclude_ids, 200),
        least(greatest(coalesce(p_limit, 12), 1), 100)),
      p_lat, p_lng) as card;
end
$$;
grant execute on function public.recommend_similar_listings(uuid, text, float8, float8, int, text[])
  to anon, authenticated;
