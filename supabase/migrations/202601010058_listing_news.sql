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

-- Each of these functions tells one portion and answers who was the last; null: nobody is left.

-- One publication tells a person once: as a follower of the seller, unless that person wants no pushes about
-- follows and has a saved search that finds the listing.
create function private.tell_of_publication(p_listing public.listings, p_told_until uuid) returns uuid
language plpgsql volatile
set search_path = ''
as $$
declare
  v_max int := private.setting('people_told_at_once');
  v_text text := p_listing.search_text || '';  -- a long one would else be unpacked again for each search
  -- All "Boletos y experiencias" are tickets. But where a subcategory has that name too, as "Autos" does, it tells.
  v_category_word text := (
    select private.search_words(word)
    from public.categories, substring(name_es, '[^ ,]+') as word
    where id = p_listing.category_id
      and not exists (select from public.subcategories where name_es ilike concat('%', word, '%'))
  );
  v_own_text text := concat(split_part(v_text, E'\n', 1), split_part(v_text, E'\n', 2), v_category_word);
  v_kind_text text := v_own_text || private.findable_words(coalesce(
    (select concat_ws(' ', name_es, name_en) from public.item_types where id = p_listing.item_type_id),
    (select concat_ws(' ', name_es, name_en) from public.subcategories where id = p_listing.subcategory_id)));
  v_beginnings text[] := private.word_beginnings(array[v_text]);
  v_state text := (select state_name from public.cities where id = p_listing.city_id);
  v_person record;
  v_last_id uuid;
  v_count int := 0;
begin
  for v_person in
    with follower as (
      select follower_id as user_id
      from public.user_follows
      where following_id = p_listing.seller_id and follower_id > p_told_until
      order by follower_id
      limit v_max
    ),
    searcher as (
      select distinct on (user_id) user_id, id as search_id, label
      from (
        select user_id, id, label, query, created_at, patterns
        from public.saved_searches
        join private.saved_search_patterns on search_id = id
        where (beginnings && v_beginnings or beginnings = '{}')
          and notify
          and user_id > p_told_until
          and user_id <> p_listing.seller_id
          and (category_id is null or category_id = p_listing.category_id)
          and (subcategory_id is null or subcategory_id = p_listing.subcategory_id)
          and (item_type_id is null or item_type_id = p_listing.item_type_id)
          and (min_price is null or min_price <= p_listing.price_mxn)
          and (max_price is null or max_price >= p_listing.price_mxn)
          and (city_id is null or city_id = p_listing.city_id)
          and (city_id is not null or state_name is null or state_name = v_state)
          and (
            radius_km is null or lat is null or lng is null
            or private.distance_m(lat, lng, p_listing.lat, p_listing.lng) <= radius_km * 1000
          )
        offset 0  -- words cost most and are compared last
      ) as fitting
      -- The first word is the thing itself: "Autos, motos y refacciones" makes no motorcycle of a car. Of several words,
      -- it may also stand in a name like "Gorras y sombreros", but "gorras" alone is for no hat. Whoever types such a
      -- name whole means all that is called so.
      where private.has_words(v_text, patterns) and (
        query ~* ',| y '
        or private.has_words(case when patterns[2][1] is null then v_own_text else v_kind_text end, patterns[1:1])
      )
      order by user_id, created_at, id
      limit v_max
    )
    select
      user_id,
      label,
      search_id,
      follower.user_id is null or (search_id is not null and not coalesce(follows, true)) as is_for_search
    from follower
    full join searcher using (user_id)
    left join public.push_preferences using (user_id)
    order by user_id
    limit v_max
  loop
    if v_person.is_for_search then
      -- Two publications at once share a notice.
      perform from public.saved_searches where id = v_person.search_id for no key update;
      perform private.notify(v_person.user_id, 'saved_search_match', null, p_listing.id, null, null,
        jsonb_build_object('searchLabel', v_person.label, 'savedSearchId', v_person.search_id));
    else
      perform private.notify(
        v_person.user_id, 'listing_published', p_listing.seller_id, p_listing.id, null, null, '{}');
    end if;
    v_last_id := v_person.user_id;
    v_count := v_count + 1;
  end loop;
  return case when v_count = v_max then v_last_id end;
end
$$;

-- A notice that nobody has read yet follows the price. It is history once the price is no longer lower, or after
-- a day, when the next drop is told anew. Who had none for a day hears of a drop.
create function private.tell_of_price(p_listing public.listings, p_told_until uuid, p_old_price int) returns uuid
language plpgsql volatile
set search_path = ''
as $$
declare
  v_max int := private.setting('people_told_at_once');
  v_price int := p_listing.price_mxn;
  v_yesterday timestamptz := clock_timestamp() - interval '1 day';
  v_people uuid[] := array(
    select user_id
    from public.listing_favorites
    where listing_id = p_listing.id and v_price < p_old_price and user_id > p_told_until
    union
    select user_id
    from public.notifications
    where listing_id = p_listing.id and type = 'price_drop' and read_at is null and user_id > p_told_until
    order by user_id
    limit v_max
  );
begin
  update public.notifications as notice
  set params = case when is_over then params else params || jsonb_build_object('amount', v_price) end,
      read_at = case when is_over then clock_timestamp() end
  from (
    select
      id,
      v_price >= (params ->> 'oldAmount')::int or (v_price < p_old_price and created_at <= v_yesterday) as is_over
    from public.notifications
    where listing_id = p_listing.id and type = 'price_drop' and read_at is null and user_id = any (v_people)
    for no key update skip locked  -- who reads all notices at this moment would deadlock with this
  ) as unread
  where notice.id = unread.id;

  perform private.notify(user_id, 'price_drop', p_listing.seller_id, p_listing.id, null, null,
    jsonb_build_object('amount', v_price, 'oldAmount', p_old_price))
  from public.listing_favorites
  where listing_id = p_listing.id
    and user_id = any (v_people)
    and v_price < p_old_price
    and not exists (
      select
      from public.notifications
      where user_id = listing_favorites.user_id
        and listing_id = p_listing.id
        and type = 'price_drop'
        and created_at > v_yesterday
    );
  return v_people[v_max];
end
$$;

create function private.tell_next_people(p_news private.listing_news) returns void
language plpgsql volatile
set search_path = ''
as $$
declare
  v_listing public.listings;
  v_last_id uuid;
begin
  select * into v_listing from public.listings where id = p_news.listing_id;
  if v_listing.status = 'active' then
    v_last_id := case p_news.type
      when 'price_drop' then private.tell_of_price(v_listing, p_news.told_until, p_news.old_price)
      else private.tell_of_publication(v_listing, p_news.told_until)
    end;
  end if;
  if v_last_id is null then
    delete from private.listing_news where listing_id = p_news.listing_id and type = p_news.type;
  else
    update private.listing_news
    set told_until = v_last_id, told_at = clock_timestamp()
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
