-- What searches and feeds may show: active listings of people who are not suspended, without what the viewer
-- doesn't want to see. Plain SQL, so that it dissolves into the calling query.
-- A view or "begin atomic" would keep to the columns of today, and fail once the table has another.
-- No search_path: with one it isn't inlined, and among 30,000 listings the home feed takes 778 ms instead of 16.
create function private.listings_for(p_viewer_id uuid) returns setof public.listings
language sql stable
as $$
  select listing.*
  from public.listings as listing
  where status = 'active'
    and not exists (select from private.suspensions_in_force where user_id = listing.seller_id)
    and (p_viewer_id is null or (
      not exists (
        select from private.not_interested
        where user_id = p_viewer_id and listing_id = listing.id
      )
      and not exists (
        select from public.blocked_users
        where blocker_id = p_viewer_id and blocked_id = listing.seller_id
      )
    ));
$$;

-- What searches and feeds show of the given listings, in the given order.
create function private.listing_cards(p_ids uuid[], p_lat float8, p_lng float8)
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
  category_id           int,
  subcategory_id        int,
  item_type_id          int,
  condition             text,
  city_id               int,
  meetup_place_address  text
)
language sql stable
set search_path = ''
set plan_cache_mode = force_generic_plan  -- or each search would plan it anew, as Postgres 17 does
begin atomic
  select
    listing.id,
    listing.title,
    listing.price_mxn,
    listing.original_price_mxn,
    coalesce(photos.paths, '{}'),
    photos.width,
    photos.height,
    seller.id,
    seller.username,
    seller.display_name,
    seller.avatar_url,
    coalesce(stats.rating_count, 0),
    coalesce(stats.positive_count, 0),
    exists (
      select
      from public.listing_favorites
      where user_id = (select auth.uid()) and listing_id = listing.id
    ),
    listing.favorite_count,
    listing.want_count,
    listing.created_at,
    city.name,
    place.name,
    private.distance_m(p_lat, p_lng, listing.lat, listing.lng),
    listing.category_id,
    listing.subcategory_id,
    listing.item_type_id,
    listing.condition,
    listing.city_id,
    place.address
  from unnest(p_ids) with ordinality as wanted (id, position)
  join public.listings as listing on listing.id = wanted.id
  join public.profiles as seller on seller.id = listing.seller_id
  left join public.profile_review_stats as stats on stats.profile_id = seller.id
  left join public.cities as city on city.id = listing.city_id
  left join lateral (
    select
      array_agg(storage_path order by sort_order) as paths,
      (array_agg(width order by sort_order))[1] as width,
      (array_agg(height order by sort_order))[1] as height
    from public.listing_photos
    where listing_id = listing.id
  ) as photos on true
  left join lateral (
    select name, address
    from public.listing_meetup_places
    where listing_id = listing.id
    order by sort_order
    limit 1
  ) as place on true
  order by wanted.position;
end;
