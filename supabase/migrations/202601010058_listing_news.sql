-- News of a listing on their way to people, who hear of them in the order of their ids. The live feeds check
-- each notification against everybody who is online, and what comes behind it waits: so one transaction
-- tells a portion, and the next one is for whichever listing had its turn longest ago.
create table private.listing_news (
  listing_id uuid        references public.listings on delete cascade,
  type       text        check (type in ('listing_published', 'price_drop')),
  old_price  int,
  told_until uuid        not null default '00000000-0000-0000-0000-000000000000',
  told_at    timestamptz not null default clock_timestamp(),
  primary key (listing_id, type)
);

-- Saved searches that find a listing and want to tell of it.
-- No search_path: with one it isn't inlined, and each call would read all searches.
create function private.searches_that_find(p_listing_id uuid) returns setof public.saved_searches
language sql stable
as $$
  select search.*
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
  join private.saved_search_patterns as words on
    words.search_id = search.id
    and private.has_words(listing.search_text, words.patterns)
  where listing.id = p_listing_id;
$$;

-- One publication tells a person once: as a follower of the seller, unless that person wants no pushes about
-- follows and has a search that finds the listing.
create function private.tell_of_publication(p_user_id uuid, p_listing public.listings) returns void
language plpgsql volatile
set search_path = ''
as $$
declare
  v_is_follower boolean := exists (
    select from public.user_follows where follower_id = p_user_id and following_id = p_listing.seller_id
  );
  v_search public.saved_searches;
begin
  if not v_is_follower or exists (select from public.push_preferences where user_id = p_user_id and not follows) then
    select * into v_search
    from private.searches_that_find(p_listing.id)
    where user_id = p_user_id
    order by created_at, id
    limit 1;
    -- Two publications at once share a notice.
    perform from public.saved_searches where id = v_search.id for no key update;
  end if;
  if v_search.id is not null then
    perform private.notify(p_user_id, 'saved_search_match', null, p_listing.id, null, null,
      jsonb_build_object('searchLabel', v_search.label, 'savedSearchId', v_search.id));
  elsif v_is_follower then
    perform private.notify(p_user_id, 'listing_published', p_listing.seller_id, p_listing.id, null, null, '{}');
  end if;
end
$$;

-- A notice that nobody has read yet follows the price. Who had none for a day hears of a drop.
create function private.tell_of_price(p_user_id uuid, p_listing public.listings, p_old_price int) returns void
language plpgsql volatile
set search_path = ''
as $$
begin
  -- Once the price is no longer lower, the notice is history.
  update public.notifications
  set params = case
        when p_listing.price_mxn < (params ->> 'oldAmount')::int
        then params || jsonb_build_object('amount', p_listing.price_mxn)
        else params
      end,
      read_at = case when p_listing.price_mxn >= (params ->> 'oldAmount')::int then clock_timestamp() end
  where id in (
    select id
    from public.notifications
    where user_id = p_user_id and listing_id = p_listing.id and type = 'price_drop' and read_at is null
    for no key update skip locked  -- who reads all notices at this moment would deadlock with this
  );
  if p_listing.price_mxn < p_old_price and not exists (
    select
    from public.notifications
    where user_id = p_user_id
      and listing_id = p_listing.id
      and type = 'price_drop'
      and created_at > clock_timestamp() - interval '1 day'
  ) then
    perform private.notify(p_user_id, 'price_drop', p_listing.seller_id, p_listing.id, null, null,
      jsonb_build_object('amount', p_listing.price_mxn, 'oldAmount', p_old_price));
  end if;
end
$$;

create function private.tell_next_people(p_news private.listing_news) returns void
language plpgsql volatile
set search_path = ''
as $$
declare
  v_max int := private.setting('people_told_at_once');
  v_listing public.listings;
  v_people uuid[];
  v_user_id uuid;
begin
  select * into v_listing from public.listings where id = p_news.listing_id and status = 'active';
  if p_news.type = 'price_drop' then
    v_people := array(
      select user_id
      from public.listing_favorites
      where listing_id = v_listing.id and v_listing.price_mxn < p_news.old_price and user_id > p_news.told_until
      union
      select user_id
      from public.notifications
      where listing_id = v_listing.id and type = 'price_drop' and read_at is null and user_id > p_news.told_until
      order by user_id
      limit v_max
    );
  else
    v_people := array(
      (
        select follower_id as user_id
        from public.user_follows
        where following_id = v_listing.seller_id and follower_id > p_news.told_until
        order by follower_id
        limit v_max
      )
      union
      (
        select distinct user_id
        from private.searches_that_find(v_listing.id)
        where user_id > p_news.told_until
        order by user_id
        limit v_max
      )
      order by user_id
      limit v_max
    );
  end if;

  foreach v_user_id in array v_people loop
    if p_news.type = 'price_drop' then
      perform private.tell_of_price(v_user_id, v_listing, p_news.old_price);
    else
      perform private.tell_of_publication(v_user_id, v_listing);
    end if;
  end loop;

  if cardinality(v_people) < v_max then
    delete from private.listing_news where listing_id = p_news.listing_id and type = p_news.type;
  else
    update private.listing_news
    set told_until = v_people[v_max], told_at = clock_timestamp()
    where listing_id = p_news.listing_id and type = p_news.type;
  end if;
end
$$;

-- The first people hear of it at once. Another change of the price begins again with the first.
create function private.announce(p_listing_id uuid, p_type text, p_old_price int default null) returns void
language plpgsql volatile
set search_path = ''
as $$
declare
  v_news private.listing_news;
begin
  insert into private.listing_news as news (listing_id, type, old_price)
  values (p_listing_id, p_type, p_old_price)
  on conflict (listing_id, type) do update
    set old_price = greatest(news.old_price, excluded.old_price), told_until = excluded.told_until
  returning * into v_news;
  perform private.tell_next_people(v_news);
end
$$;

-- The job that tells one more portion.
create function private.tell_listing_news() returns void
language plpgsql volatile
set search_path = ''
as $$
declare
  v_news private.listing_news;
begin
  perform private.wait_for_account_deletion();
  select news.*
  into v_news
  from private.listing_news as news
  join public.listings as listing on listing.id = news.listing_id
  order by told_at
  limit 1
  for key share of listing skip locked  -- first the listing, as who saves it does
  for no key update of news skip locked;
  if found then
    perform private.tell_next_people(v_news);
  end if;
end
$$;
