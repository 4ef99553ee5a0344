-- The words of a search, the rarest, longest one first, each as a row of patterns for private.has_words: the
-- word itself and for a plural its singulars. As whole words they also have their plurals; else the word
-- may stand within another one.
create function private.search_patterns(p_query text, p_as_whole_words boolean default false) returns text[]
language sql immutable parallel safe set search_path = ''
return coalesce((
  select array_agg(
    array[
      case when p_as_whole_words then '% ' || word || ' %' else '%' || word || '%' end,
      '% ' || case when is_plural then left(word, -1) when p_as_whole_words then word || 's' end || ' %',
      '% ' || case
        when is_plural and word like '%ces' then left(word, -3) || 'z'
        when is_plural and word like '%es' then left(word, -2)
        when p_as_whole_words and not is_plural then word || 'es'
      end || ' %'
    ]
    order by char_length(word) desc, word
  )
  from (
    select replace(replace(replace(word, '\', '\\'), '%', '\%'), '_', '\_') as word, word ~ '...s$' as is_plural
    from (select left(p_query, 200) as query) as typed,
      regexp_replace(query, '[\u200d\u2190-\u2bff\ufe0f\U0001f000-\U0001ffff]+', ' ', 'g') as without_emojis,
      -- Nothing but punctuation and emojis is looked for as it is: without words everything would match.
      unnest((string_to_array(
        coalesce(nullif(btrim(private.search_words(without_emojis)), ''), private.norm(query)), ' '))[1:8]) as word
    where word <> ''
  ) as words
), '{}');

-- Whether one pattern of each row occurs in a text.
-- No search_path: with one it isn't inlined, and among 30,000 listings a search for a word takes 980 ms instead of 17.
create function private.has_words(p_text text, p_patterns text[]) returns boolean
language sql immutable parallel safe
return (p_patterns[1][1] is null
    or p_text like p_patterns[1][1] or p_text like p_patterns[1][2] or p_text like p_patterns[1][3])
  and (p_patterns[2][1] is null or p_text like any (p_patterns[2:2]))
  and (p_patterns[3][1] is null or p_text like any (p_patterns[3:3]))
  and (p_patterns[4][1] is null or p_text like any (p_patterns[4:4]))
  and (p_patterns[5][1] is null or p_text like any (p_patterns[5:5]))
  and (p_patterns[6][1] is null or p_text like any (p_patterns[6:6]))
  and (p_patterns[7][1] is null or p_text like any (p_patterns[7:7]))
  and (p_patterns[8][1] is null or p_text like any (p_patterns[8:8]));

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
      and private.has_words(listing.search_text, private.search_patterns(search.query))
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
