-- The words of a search as patterns that each must occur in listings.search_text; the rarest, longest one first.
create function private.search_patterns(p_query text) returns text[]
language sql immutable parallel safe set search_path = ''
return array(
  select '%' || replace(replace(replace(word, '\', '\\'), '%', '\%'), '_', '\_') || '%'
  from unnest((string_to_array(private.norm(left(p_query, 200)), ' '))[1:8]) as word
  where word <> ''
  order by char_length(word) desc, word
);

-- Tells people whose saved search finds a new listing.
create function private.announce_to_saved_searches(p_listing_id uuid) returns void
language plpgsql volatile
set search_path = ''
as $$
begin
  perform private.notify(found.user_id, 'saved_search_match', null, p_listing_id, null, null,
    jsonb_build_object('searchLabel', found.label, 'savedSearchId', found.id))
  from (
    select search.id, search.user_id, search.label
    from public.listings as listing
    join public.cities as city on city.id = listing.city_id
    join public.saved_searches as search on
      search.notify
      and search.user_id <> listing.seller_id
      and (search.category_id is null or search.category_id = listing.category_id)
      and (search.subcategory_id is null or search.subcategory_id = listing.subcategory_id)
      and (search.item_type_id is null or search.item_type_id = listing.item_type_id)
      and (search.min_price is null or search.min_price <= listing.price_mxn)
      and (search.max_price is null or search.max_price >= listing.price_mxn)
      and (search.city_id is null or search.city_id = listing.city_id)
      and (search.city_id is not null or search.state_name is null or search.state_name = city.state_name)
      and (
        search.radius_km is null or search.lat is null or search.lng is null
        or private.distance_m(search.lat, search.lng, listing.lat, listing.lng) <= search.radius_km * 1000
      )
      and (search.query is null or listing.search_text like all (private.search_patterns(search.query)))
    where listing.id = p_listing_id
    order by search.id
    for no key update of search  -- in one order, or two publications at once deadlock
  ) as found;
end
$$;

create function private.announce_publication(p_listing_id uuid) returns void
language plpgsql volatile
set search_path = ''
as $$
begin
  perform private.notify(user_follows.follower_id, 'listing_published', listings.seller_id, listings.id, null, null, '{}')
  from public.listings
  join public.user_follows on user_follows.following_id = listings.seller_id
  where listings.id = p_listing_id;

  perform private.announce_to_saved_searches(p_listing_id);
end
$$;

-- Tells people who saved a listing that it got cheaper, at most once a day.
create function private.announce_price_drop(p_listing_id uuid, p_old_price int) returns void
language plpgsql volatile
set search_path = ''
as $$
begin
  if exists (
    select
    from public.notifications
    where listing_id = p_listing_id
      and type = 'price_drop'
      and created_at > clock_timestamp() - interval '1 day'
  ) then
    return;
  end if;
  perform private.notify(listing_favorites.user_id, 'price_drop', listings.seller_id, listings.id, null, null,
    jsonb_build_object('amount', listings.price_mxn, 'oldAmount', p_old_price))
  from public.listings
  join public.listing_favorites on listing_favorites.listing_id = listings.id
  where listings.id = p_listing_id;
end
$$;
