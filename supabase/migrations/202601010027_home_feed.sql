-- What a feed is ranked by, as it stood when its first page was read. Opening or hiding a listing on the
-- way down would else reorder the feed, and rows would come twice or never. A run has the slot of its
-- key's hash, so that guests cannot fill the table; one that lost its slot is ranked anew.
create table private.feed_runs (
  slot        int         primary key,
  key         text        not null,
  viewer_id   uuid        references public.profiles on delete cascade,
  started_at  timestamptz not null,
  liked       int[]       not null,  -- subcategories
  turned_down uuid[]      not null   -- sellers
);
create index on private.feed_runs (viewer_id) where viewer_id is not null;

create function private.feed_run(p_viewer_id uuid, p_request_id text, p_starts_over boolean, p_recent_ids uuid[])
returns private.feed_runs
language plpgsql volatile
set search_path = ''
as $$
declare
  v_key text := md5(concat(p_viewer_id, ':', p_request_id));
  v_slot int := abs(hashtext(v_key) % private.setting('feed_runs'));
  v_run private.feed_runs;
begin
  select * into v_run from private.feed_runs where slot = v_slot and key = v_key and not p_starts_over;
  if found then
    return v_run;
  end if;

  insert into private.feed_runs (slot, key, viewer_id, started_at, liked, turned_down)
  values (
    v_slot,
    v_key,
    (select id from public.profiles where id = p_viewer_id),
    clock_timestamp(),
    private.liked_subcategories(p_viewer_id, p_recent_ids),
    array(
      select distinct seller_id
      from (
        select listing_id from private.not_interested
        where user_id = p_viewer_id
        order by created_at desc
        limit 100
      ) as unwanted
      join public.listings on listings.id = listing_id
    )
  )
  on conflict (slot) do update
    set key = excluded.key,
        viewer_id = excluded.viewer_id,
        started_at = excluded.started_at,
        liked = excluded.liked,
        turned_down = excluded.turned_down
  returning * into v_run;
  return v_run;
end
$$;

-- The home feed ranks by age. What is near counts as a month younger, what comes from a seller whose
-- things were turned down as a month older. Kinds that the person likes age more slowly, which makes
-- them frequent without crowding out the rest. Each combination is a pool of its own, newest first,
-- so that a page reads a few rows of each pool's index and merges them.
create view private.home_pools as
select *
from (values
  (true,          true,          false, 5, -30, 'interests'),
  (true,          false,         false, 1, -30, 'nearby'),
  (false,         true,          false, 5,   0, 'interests'),
  (false,         false,         false, 1,   0, 'recent'),
  (null::boolean, null::boolean, true,  1,  30, 'recent')
) as pool (is_near, is_liked, is_turned_down, slowness, added_days, source);

-- In seconds; the feed shows the lowest first.
create function private.counted_age(p_age interval, p_pool private.home_pools) returns numeric
language sql immutable set search_path = ''
return round(extract(epoch from p_age) / p_pool.slowness, 8) + p_pool.added_days * 86400;

create function private.home_candidates(
  p_viewer_id uuid,
  p_run       private.feed_runs,
  p_near      int[],
  p_excluded  uuid[],
  p_limit     int
)
returns table (id uuid, age numeric, source text)
language plpgsql stable
set search_path = ''
set plan_cache_mode = force_custom_plan  -- drops the conditions that a pool doesn't have
as $$
#variable_conflict use_column
declare
  v_pool private.home_pools;
  v_last_age numeric;
  v_last_id uuid;
  v_newest timestamptz;
begin
  -- The app names only the newest 200 rows that it has. The ones that it no longer names rank above the
  -- middle one of these, whatever became of a few of them since.
  if cardinality(p_excluded) >= 200 then
    select age, id
    into v_last_age, v_last_id
    from (
      select private.counted_age(p_run.started_at - sort_at, pool) as age, listings.id
      from public.listings
      join private.home_pools as pool on
        is_turned_down = (seller_id = any (p_run.turned_down))
        and (is_near is null or is_near = coalesce(city_id = any (p_near), false))
        and (is_liked is null or is_liked = coalesce(subcategory_id = any (p_run.liked), false))
      where listings.id = any (p_excluded)
      order by age, listings.id desc
      limit 100
    ) as upper_half
    order by age desc, id
    limit 1;
  end if;

  for v_pool in
    select *
    from private.home_pools
    where (is_near is not true or p_near <> '{}')
      and (is_liked is not true or p_run.liked <> '{}')
      and (not is_turned_down or p_run.turned_down <> '{}')
  loop
    -- Where the pool's index is entered, a second early; the exact comparison follows.
    v_newest := p_run.started_at + interval '1 second'
      - make_interval(secs => (v_last_age - v_pool.added_days * 86400) * v_pool.slowness);
    return query
      select id, private.counted_age(p_run.started_at - sort_at, v_pool), v_pool.source
      from private.listings_for(p_viewer_id)
      where (p_viewer_id is null or seller_id <> p_viewer_id)
        and (v_pool.is_near is not true or city_id = any (p_near))
        and (v_pool.is_near is not false or (city_id = any (p_near)) is not true)
        and (v_pool.is_liked is not true or subcategory_id = any (p_run.liked))
        and (v_pool.is_liked is not false or (subcategory_id = any (p_run.liked)) is not true)
        and (not v_pool.is_turned_down or seller_id = any (p_run.turned_down))
        and (v_pool.is_turned_down or seller_id <> all (p_run.turned_down))
        and id <> all (p_excluded)
        and (v_last_id is null or (
          sort_at <= v_newest
          and (-private.counted_age(p_run.started_at - sort_at, v_pool), id) < (-v_last_age, v_last_id)
        ))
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
language plpgsql volatile security definer
set search_path = ''
as $$
#variable_conflict use_column
declare
  v_viewer_id uuid := auth.uid();
  v_limit int := least(greatest(coalesce(p_limit, 20), 1), 100);
  v_excluded uuid[] := private.uuid_list(p_exclude_ids, 200);
  v_recent_ids uuid[] := case when v_viewer_id is null then private.uuid_list(p_recent_listing_ids, 40) end;
  v_run private.feed_runs := private.feed_run(v_viewer_id, p_request_id, v_excluded = '{}', v_recent_ids);
  v_ids uuid[];
  v_sources text[];
begin
  select array_agg(id order by age, id desc), array_agg(source order by age, id desc)
  into v_ids, v_sources
  from (
    select id, age, source
    from private.home_candidates(v_viewer_id, v_run, private.cities_near(p_lat, p_lng), v_excluded, v_limit)
    order by age, id desc
    limit v_limit
  ) as page;

  return query
    select card.*, coalesce(left(p_request_id, 64), ''),  -- a long one would swell every row
      v_sources[array_position(v_ids, card.id)]
    from private.listing_cards(v_ids, p_lat, p_lng) as card;
end
$$;
grant execute on function public.recommend_home_listings(text, text, float8, float8, int, text[], text[])
  to anon, authenticated;
