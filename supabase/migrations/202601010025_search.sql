-- Active listings that the viewer may not or does not want to see. They are few, so that a search counts
-- its matches on an index alone and takes these off.
create function private.hidden_listings(p_viewer_id uuid) returns uuid[]
language sql stable
begin atomic
  select array(
    select id
    from public.listings
    where status = 'active' and seller_id in (
      select user_id
      from private.suspensions
      where lifted_at is null and (suspended_until is null or suspended_until > now())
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

-- Everything that a search must fulfil, but the order and what is hidden.
create function private.find_listings(
  p_viewer_id uuid,
  p_patterns text[],      -- every one must match
  p_any_patterns text[],  -- one of them must match
  p_category_id int,
  p_subcategory_id int,
  p_item_type_id int,
  p_city_id int,
  p_state_name text,
  p_min_price numeric,
  p_max_price numeric,
  p_lat float8,
  p_lng float8,
  p_radius_km float8,
  p_following_only boolean
) returns setof public.listings
language sql stable
begin atomic
  select listing.*
  from public.listings as listing
  where status = 'active'
    and (p_patterns[1] is null or listing.search_text like p_patterns[1])
    and (p_patterns[2] is null or listing.search_text like all (p_patterns))
    and (p_any_patterns is null or listing.search_text like any (p_any_patterns))
    and (p_category_id is null or listing.category_id = p_category_id)
    and (p_subcategory_id is null or listing.subcategory_id = p_subcategory_id)
    and (p_item_type_id is null or listing.item_type_id = p_item_type_id)
    and (p_city_id is null or listing.city_id = p_city_id)
    and (p_state_name is null or listing.city_id in (select id from public.cities where state_name = p_state_name))
    and (p_min_price is null or listing.price_mxn >= p_min_price)
    and (p_max_price is null or listing.price_mxn <= p_max_price)
    and (p_radius_km is null or (
      listing.lat between p_lat - p_radius_km / 111 and p_lat + p_radius_km / 111
      and listing.lng between p_lng - p_radius_km / 110 / greatest(cos(radians(p_lat)), 0.01)
                          and p_lng + p_radius_km / 110 / greatest(cos(radians(p_lat)), 0.01)
      and private.distance_m(p_lat, p_lng, listing.lat, listing.lng) <= p_radius_km * 1000
    ))
    and (p_following_only is not true or listing.seller_id in (
      select following_id from public.user_follows where follower_id = p_viewer_id
    ));
end;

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
as $$
#variable_conflict use_column
declare
  v_viewer_id uuid := auth.uid();
  v_limit int := least(greatest(coalesce(p_limit, 20), 1), 100);
  v_offset int := greatest(coalesce(p_offset, 0), 0);
  v_has_position boolean := p_lat is not null and p_lng is not null;
  v_radius_km float8 := case when v_has_position then p_radius_km end;
  v_patterns text[] := private.search_patterns(p_query);
  v_image private.image_searches;
  v_image_patterns text[];
  v_any_patterns text[];
  v_hidden_ids uuid[] := private.hidden_listings(v_viewer_id);
  v_total bigint;
  v_surroundings_km float8;
  v_ids uuid[];
begin
  if p_image_search_id is not null then
    select * into v_image from private.image_searches where id = private.uuid_or_null(p_image_search_id);
    if v_image.id is null or p_category_id <> v_image.category_id then
      return;
    end if;
    p_category_id := coalesce(p_category_id, v_image.category_id);
    v_image_patterns := private.search_patterns(array_to_string(v_image.words, ' '));
    if v_image.category_id is null then
      v_any_patterns := v_image_patterns;
    end if;
  end if;

  select count(*)
  into v_total
  from private.find_listings(
    v_viewer_id, v_patterns, v_any_patterns, p_category_id, p_subcategory_id, p_item_type_id, p_city_id,
    p_state_name, p_min_price, p_max_price, p_lat, p_lng, v_radius_km, p_following_only);
  if v_hidden_ids <> '{}' then
    v_total := v_total - (
      select count(*)
      from private.find_listings(
        v_viewer_id, v_patterns, v_any_patterns, p_category_id, p_subcategory_id, p_item_type_id, p_city_id,
        p_state_name, p_min_price, p_max_price, p_lat, p_lng, v_radius_km, p_following_only)
      where id = any (v_hidden_ids)
    );
  end if;

  -- The nearest come first: where the surroundings fill the page, nothing farther needs sorting.
  if v_has_position and v_total > v_offset + v_limit
    and (p_sort = 'distance' or p_sort = 'best' and v_patterns = '{}' and v_image.id is null)
  then
    foreach v_surroundings_km in array
      case when p_sort = 'distance' then array[1, 3, 10, 30, 100] else array[10, 30, 100] end
    loop
      exit when v_radius_km <= v_surroundings_km;
      if (
        select count(*)
        from (
          select
          from private.find_listings(
            v_viewer_id, v_patterns, v_any_patterns, p_category_id, p_subcategory_id, p_item_type_id, p_city_id,
            p_state_name, p_min_price, p_max_price, p_lat, p_lng, v_surroundings_km, p_following_only)
          where id <> all (v_hidden_ids)
          limit v_offset + v_limit
        ) as nearby
      ) = v_offset + v_limit then
        v_radius_km := v_surroundings_km;
        exit;
      end if;
    end loop;
  end if;

  v_ids := array(
    select id
    from private.find_listings(
      v_viewer_id, v_patterns, v_any_patterns, p_category_id, p_subcategory_id, p_item_type_id, p_city_id,
      p_state_name, p_min_price, p_max_price, p_lat, p_lng, v_radius_km, p_following_only)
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
      case when p_sort = 'best' and v_patterns <> '{}' then
        split_part(search_text, E'\n', 1) like all (v_patterns)
      end desc,
      case when p_sort = 'best' and v_has_position and (v_radius_km <= 10) is not true then
        width_bucket(private.distance_m(p_lat, p_lng, lat, lng), array[0, 10000, 30000, 100000]::float8[])
      end,
      sort_at desc,
      id desc
    limit v_limit
    offset v_offset
  );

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
