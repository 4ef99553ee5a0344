-- The home feed ranks by age. Being near, or of a kind that the person likes, makes a listing count as
-- newer by a fixed time; a seller whose things were turned down counts as older. Each combination is a
-- pool of its own, newest first, so that a page reads a few rows of each pool's index and merges them.
create view private.home_pools as
select *
from (values
  (true,          true,          false, interval '45 days',  'interests'),
  (true,          false,         false, interval '30 days',  'nearby'),
  (false,         true,          false, interval '15 days',  'interests'),
  (false,         false,         false, interval '0 days',   'recent'),
  (null::boolean, null::boolean, true,  interval '-30 days', 'recent')
) as pool (is_near, is_liked, is_turned_down, bonus, source);

create function private.home_candidates(
  p_viewer_id     uuid,
  p_near          int[],
  p_liked         int[],
  p_turned_down   uuid[],
  p_excluded      uuid[],
  p_limit         int
)
returns table (id uuid, score timestamptz, source text)
language plpgsql stable
set search_path = ''
set plan_cache_mode = force_custom_plan  -- drops the conditions that a pool doesn't have
as $$
#variable_conflict use_column
declare
  v_pool private.home_pools;
  v_last_score timestamptz := 'infinity';
  v_last_id uuid;
begin
  -- The app names only the newest 200 rows that it has: go on below them. Their middle marks the place,
  -- not their lowest: a row of a seller who was turned down meanwhile has sunk past rows not yet served.
  if cardinality(p_excluded) >= 200 then
    select sort_at + bonus, listings.id
    into v_last_score, v_last_id
    from public.listings
    join private.home_pools on
      is_turned_down = (seller_id = any (p_turned_down))
      and (is_near is null or is_near = coalesce(city_id = any (p_near), false))
      and (is_liked is null or is_liked = coalesce(subcategory_id = any (p_liked), false))
    where listings.id = any (p_excluded)
    order by sort_at + bonus, listings.id
    limit 1
    offset (select count(*) / 2 from public.listings where listings.id = any (p_excluded));
    v_last_score := coalesce(v_last_score, 'infinity');
  end if;

  for v_pool in
    select *
    from private.home_pools
    where (is_near is not true or p_near <> '{}')
      and (is_liked is not true or p_liked <> '{}')
      and (not is_turned_down or p_turned_down <> '{}')
  loop
    return query
      select id, sort_at + v_pool.bonus, v_pool.source
      from private.listings_for(p_viewer_id)
      where (p_viewer_id is null or seller_id <> p_viewer_id)
        and (v_pool.is_near is not true or city_id = any (p_near))
        and (v_pool.is_near is not false or (city_id = any (p_near)) is not true)
        and (v_pool.is_liked is not true or subcategory_id = any (p_liked))
        and (v_pool.is_liked is not false or (subcategory_id = any (p_liked)) is not true)
        and (not v_pool.is_turned_down or seller_id = any (p_turned_down))
        and (v_pool.is_turned_down or seller_id <> all (p_turned_down))
        and id <> all (p_excluded)
        and sort_at <= v_last_score - v_pool.bonus
        and (sort_at < v_last_score - v_pool.bonus or v_last_id is null or id < v_last_id)
      order by sort_at desc, id desc
      limit p_limit;
  end loop;
end
$$;

create function public.recommend_home_listings(
  p_session_id         text,
  p_request_id         text,
  p_lat                float8 default null,
  p_lng                float8 default null,
  p_limit              int    default 20,
  p_exclude_ids        text[] default null,
  p_recent_listing_ids text[] default null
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
  v_viewer_id uuid := auth.uid();
  v_limit int := least(greatest(coalesce(p_limit, 20), 1), 100);
  v_recent_ids uuid[] := case when v_viewer_id is null then private.uuid_list(p_recent_listing_ids, 40) end;
  v_ids uuid[];
  v_sources text[];
begin
  select array_agg(id order by score desc, id desc), array_agg(source order by score desc, id desc)
  into v_ids, v_sources
  from (
    select id, score, source
    from private.home_candidates(
      v_viewer_id,
      private.cities_near(p_lat, p_lng),
      private.liked_subcategories(v_viewer_id, v_recent_ids),
      array(
        select distinct seller_id
        from private.not_interested
        join public.listings on listings.id = listing_id
        where user_id = v_viewer_id
      ),
      private.uuid_list(p_exclude_ids, 200),
      v_limit)
    order by score desc, id desc
    limit v_limit
  ) as page;

  return query
    select card.*, coalesce(p_request_id, ''), v_sources[array_position(v_ids, card.id)]
    from private.listing_cards(v_ids, p_lat, p_lng) as card;
end
$$;
grant execute on function public.recommend_home_listings(text, text, float8, float8, int, text[], text[])
  to anon, authenticated;
