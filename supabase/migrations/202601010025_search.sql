-- Everything that a search must fulfil, but the order. Plain SQL, so that it dissolves into the calling query.
create function private.find_listings(
  p_viewer_id uuid,
  p_patterns text[],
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
  from private.open_listings as listing
  where (p_patterns[1] is null or listing.search_text like p_patterns[1])
    and (p_patterns[2] is null or listing.search_text like all (p_patterns))
    and (p_category_id is null or listing.category_id = p_category_id)
    and (p_subcategory_id is null or listing.subcategory_id = p_subcategory_id)
    and (p_item_type_id is null or listing.item_type_id = p_item_type_id)
    and (p_city_id is null or listing.city_id = p_city_id)
    and (p_state_name is null or listing.city_id in (select id from public.cities where state_name = p_state_name))
    and (p_min_price is null or listing.price_mxn >= p_min_price)
    and (p_max_price is null or listing.price_mxn <= p_max_price)
    and (p_radius_km is null or (
      listing.lat between p_lat - p_radius_km / 111 and p_lat + p_radius_km / 111
      and listing.lng between p_lng - p_radius_km / 111 / greatest(cos(radians(p_lat)), 0.01)
                          and p_lng + p_radius_km / 111 / greatest(cos(radians(p_lat)), 0.01)
      and private.distance_m(p_lat, p_lng, listing.lat, listing.lng) <= p_radius_km * 1000
    ))
    and (p_following_only is not true or listing.seller_id in (
      select following_id from public.user_follows where follower_id = p_viewer_id
    ))
    and (p_viewer_id is null or (
      not exists (select from private.not_interested where user_id = p_viewer_id and listing_id = listing.id)
      and not exists (select from public.blocked_users where blocker_id = p_viewer_id and blocked_id = listing.seller_id)
    ));
end;
