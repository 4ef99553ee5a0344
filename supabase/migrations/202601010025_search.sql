-- Active listings that the viewer may not or does not want to see. They are few, so that a search counts
-- its matches on an index alone and takes these off.
create function private.hidden_listings(p_viewer_id uuid) returns uuid[]
language sql stable set search_path = ''
begin atomic
  select array(
    select id
    from public.listings
    where status = 'active' and seller_id in (
      select user_id
      from private.suspensions_in_force
      union
      select blocked_id
      from public.blocked_users
      where blocker_id = p_viewer_id
    )
    union
    select listing_id
    from private.not_interested
    where user_id = p_viewer_id
  );
end;

-- What a search asks for; null leaves a thing open.
create type private.search_filter as (
  patterns       text[],  -- see private.has_words
  any_patterns   text[],  -- one of them must match
  category_id    int,
  subcategory_id int,
  item_type_id   int,
  city_ids       int[],
  seller_ids     uuid[],
  min_price      int,
  max_price      int,
  lat            float8,
  lng            float8,
  radius_km      float8
);

-- Plain SQL, so that it dissolves into the calling query and what is left open costs nothing. As text, like
-- private.listings_for.
-- No search_path: with one it isn't inlined, and among 30,000 listings a search takes 229 ms instead of 15.
create function private.find_listings(p private.search_filter) returns setof public.listings
language sql stable
as $$
  select listing.*
  from public.listings as listing
  where status = 'active'
    and private.has_words(listing.search_text, p.patterns)
    and (p.any_patterns is null or listing.search_text like any (p.any_patterns))
    and (p.category_id is null or listing.category_id = p.category_id)
    and (p.subcategory_id is null or listing.subcategory_id = p.subcategory_id)
    and (p.item_type_id is null or listing.item_type_id = p.item_type_id)
    and (p.city_ids is null or listing.city_id = any (p.city_ids))
    and (p.seller_ids is null or listing.seller_id = any (p.seller_ids))
    and (p.min_price is null or listing.price_mxn >= p.min_price)
    and (p.max_price is null or listing.price_mxn <= p.max_price)
    and (p.radius_km is null or (
      listing.lat between p.lat - p.radius_km / 111 and p.lat + p.radius_km / 111
      and listing.lng between p.lng - p.radius_km / 110 / greatest(cos(radians(p.lat)), 0.01)
                          and p.lng + p.radius_km / 110 / greatest(cos(radians(p.lat)), 0.01)
      and private.distance_m(p.lat, p.lng, listing.lat, listing.lng) <= p.radius_km * 1000
    ));
$$;

-- The smallest of these radii that holds the rows asked for, else the search's own: where the nearest
-- come first, nothing farther then needs sorting.
create function private.filled_radius(p_filter private.search_filter, p_radii_km int[], p_hidden_ids uuid[], p_rows int)
returns float8
language plpgsql stable
set search_path = ''
set plan_cache_mode = force_custom_plan
set enable_seqscan = off  -- the planner hopes to find a few rows early, and reads everything when there are none
as $$
declare
  v_nearest_city_m float8 := (
    select min(private.distance_m(p_filter.lat, p_filter.lng, lat, lng))
    from public.cities
    where id = any (p_filter.city_ids)
  );
  v_narrow private.search_filter := p_filter;
  v_km int;
begin
  foreach v_km in array p_radii_km loop
    exit when p_filter.radius_km <= v_km;
    continue when v_nearest_city_m > (v_km + 10) * 1000;
    v_narrow.radius_km := v_km;
    if exists (select from private.find_listings(v_narrow) where id <> all (p_hidden_ids) offset p_rows - 1) then
      return v_km;
    end if;
  end loop;
  return p_filter.radius_km;
end
$$;

-- 0 within 10 km, 1 within 30, 2 within 100, else 3. On a flat map, which errs little and needs no sine for each row.
-- No search_path: with one it isn't inlined, and among 30,000 listings a search for a common word takes 160 ms instead of 18.
create function private.flat_ring(lat1 float8, lng1 float8, lat2 float8, lng2 float8) returns int
language sql immutable parallel safe
return width_bucket(
  (lat2 - lat1) * (lat2 - lat1) + (lng2 - lng1) * (lng2 - lng1) * cos(radians(lat1)) ^ 2,
  array[(10 / 111.195) ^ 2, (30 / 111.195) ^ 2, (100 / 111.195) ^ 2]::float8[]);

create function public.search_listings(
  p_lat             float8  default null,
  p_lng             float8  default null,
  p_radius_km       float8  default null,
  p_query           text    default null,
  p_category_id     int     default null,
  p_subcategory_id  int     default null,
  p_item_type_id    int     default null,
  p_city_id         int     default null,
  p_state_name      text    default null,
  p_min_price       numeric default null,
  p_max_price       numeric default null,
  p_sort            text    default 'recent',
  p_image_search_id text    default null,
  p_limit           int     default 20,
  p_offset          int     default 0,
  p_following_only  boolean default false
)
returns table (
  id                    uuid,
  title                 text,
  price_mxn             int,
  original_price_mxn    int,
  photo_paths           text[],
  cover_photo_width     int,
  cover_photo_height    int,
  seller_id             uuid,
  seller_username       text,
  seller_display_name   text,
  seller_avatar_url     text,
  seller_rating_count   int,
  seller_positive_count int,
  is_favorited          boolean,
  favorite_count        int,
  want_count            int,
  created_at            timestamptz,
  city_name             text,
  meetup_place_name     text,
  distance_m            float8,
  total_count           bigint
)
language plpgsql stable security definer
set search_path = ''
set plan_cache_mode = force_custom_plan  -- drops the conditions that a call doesn't use
set random_page_cost = 2  -- most pages are in memory
as $$
#variable_conflict use_column
declare
  v_viewer_id uuid := auth.uid();
  v_limit int := least(greatest(coalesce(p_limit, 20), 1), 100);
  v_offset int := least(greatest(coalesce(p_offset, 0), 0), 1000000);
  v_has_position boolean := p_lat is not null and p_lng is not null;
  v_hidden_ids uuid[] := private.hidden_listings(v_viewer_id);
  v_filter private.search_filter;
  v_image private.image_searches;
  v_image_patterns text[];
  v_whole_words text[];
  v_total bigint;
  v_ids uuid[];
begin
  v_filter.patterns := private.search_patterns(p_query);
  v_filter.category_id := p_category_id;
  v_filter.subcategory_id := p_subcategory_id;
  v_filter.item_type_id := p_item_type_id;
  -- As whole numbers, which the index of prices can serve.
  if p_min_price is not null then
    v_filter.min_price := least(greatest(ceil(p_min_price), 0), 10000001);
  end if;
  if p_max_price is not null then
    v_filter.max_price := least(greatest(floor(p_max_price), -1), 10000000);
  end if;
  if v_has_position then
    v_filter.lat := p_lat;
    v_filter.lng := p_lng;
    v_filter.radius_km := p_radius_km;
  end if;
  if p_city_id is not null or p_state_name is not null then
    v_filter.city_ids := array(
      select id
      from public.cities
      where (p_city_id is null or id = p_city_id) and (p_state_name is null or state_name = p_state_name)
    );
  end if;
  if p_following_only then
    v_filter.seller_ids := array(select following_id from public.user_follows where follower_id = v_viewer_id);
  end if;
  if p_image_search_id is not null then
    select * into v_image from private.image_searches where id = private.uuid_or_null(p_image_search_id);
    if v_image.id is null or p_category_id <> v_image.category_id then
      return;
    end if;
    v_filter.category_id := coalesce(p_category_id, v_image.category_id);
    v_image_patterns := private.search_patterns(array_to_string(v_image.words, ' '));
    if v_image.category_id is null then
      v_filter.any_patterns := v_image_patterns;
    end if;
  end if;

  -- Words have every match read anyway, and it is counted along. Any other search is counted on an index.
  if v_filter.patterns = '{}' and v_image.id is null then
    select count(*) into v_total from private.find_listings(v_filter);
    if v_hidden_ids <> '{}' then
      v_total := v_total - (select count(*) from private.find_listings(v_filter) where id = any (v_hidden_ids));
    end if;
    -- A few hundred matches are sorted sooner than they are narrowed.
    if v_has_position and v_total > 200 and p_sort in ('distance', 'best') then
      v_filter.radius_km := private.filled_radius(v_filter,
        case p_sort when 'distance' then array[1, 3, 10, 30, 100] else array[10, 30, 100] end,
        v_hidden_ids, v_offset + v_limit);
    end if;
  end if;

  if p_sort = 'best' and v_filter.patterns <> '{}' and v_image.id is null then
    v_whole_words := private.search_patterns(p_query, p_as_whole_words => true);
    -- A common word has many thousands of matches: of each only its place in the order is kept.
    with matches as materialized (
      select id, sort_at,
        case
          when private.has_words(searched_title, v_filter.patterns) is not true then 0
          when private.has_words(searched_title, v_whole_words) then 2
          else 1
        end as in_title,
        -- Who types "carros usados" looks for cars, however they are titled, and then for what goes with them.
        (
          subcategory_id in (select id from public.subcategories where kind_words like any (v_whole_words[1:1]))
          and private.has_words(searched_title, v_whole_words[2:])
        ) is true as is_kind,
        ring
      from (
        select id, sort_at, subcategory_id,
          split_part(search_text, E'\n', 1) as searched_title,
          private.flat_ring(p_lat, p_lng, lat, lng) as ring
        from private.find_listings(v_filter)
        where id <> all (v_hidden_ids)
        offset 0  -- or the title would be cut out again for each word
      ) as found
    )
    select
      array(
        select id
        from matches
        order by
          greatest(in_title, is_kind::int * 2) desc,
          ring - (is_kind and ring < 3)::int,  -- the typed kind counts as nearer, but not from beyond 100 km
          is_kind desc, in_title desc, sort_at desc, id desc
        limit v_limit
        offset v_offset
      ),
      (select count(*) from matches)
    into v_ids, v_total;
  else
    select array_agg(id), max(total)
    into v_ids, v_total
    from (
      select id, coalesce(v_total, count(*) over ()) as total
      from private.find_listings(v_filter)
      where id <> all (v_hidden_ids)
      order by
        case when p_sort = 'price_asc' then price_mxn end,
        case when p_sort = 'price_desc' then price_mxn end desc,
        case when p_sort = 'distance' and v_has_position then private.distance_m(p_lat, p_lng, lat, lng) end,
        case when p_sort = 'best' and v_image.id is not null then
          (select count(*) from unnest(v_image_patterns) as pattern where search_text like pattern)
          + case when item_type_id = v_image.item_type_id then 2 else 0 end
          + case when subcategory_id = v_image.subcategory_id then 1 else 0 end
        end desc,
        case when p_sort = 'best' and v_has_position and (v_filter.radius_km <= 10) is not true then
          width_bucket(private.distance_m(p_lat, p_lng, lat, lng), array[0, 10000, 30000, 100000]::float8[])
        end,
        sort_at desc,
        id desc
      limit v_limit
      offset v_offset
    ) as page;
  end if;

  return query
    select
      id, title, price_mxn, original_price_mxn, photo_paths, cover_photo_width, cover_photo_height,
      seller_id, seller_username, seller_display_name, seller_avatar_url, seller_rating_count,
      seller_positive_count, is_favorited, favorite_count, want_count, created_at, city_name,
      meetup_place_name, distance_m, v_total
    from private.listing_cards(v_ids, p_lat, p_lng);
end
$$;
grant execute on function public.search_listings(
  float8, float8, float8, text, int, int, int, int, text, numeric, numeric, text, text, int, int, boolean
) to anon, authenticated;
