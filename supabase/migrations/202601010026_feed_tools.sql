create index on private.recommendation_events (user_id, seen_at desc) where event_type = 'detail_view';

-- Lists of ids come from devices, which may have kept anything.
create function private.uuid_list(p_texts text[], p_max int) returns uuid[]
language sql immutable parallel safe set search_path = ''
return array(
  select private.uuid_or_null(text)
  from unnest(p_texts[1:p_max]) as text
  where private.uuid_or_null(text) is not null
);

create function private.cities_near(p_lat float8, p_lng float8) returns int[]
language sql stable set search_path = ''
begin atomic
  select array(select id from public.cities where private.distance_m(p_lat, p_lng, lat, lng) <= 50000);
end;

-- The subcategories that a person cares for, from interests and from what they opened last.
create function private.liked_subcategories(p_viewer_id uuid, p_recent_ids uuid[]) returns int[]
language plpgsql stable
set search_path = ''
as $$
begin
  return array(
    select subcategory_id
    from (
      select subcategory_id, 1 as weight
      from public.listings
      where id = any (
        p_recent_ids
        || array(select listing_id from public.listing_view_history
                 where user_id = p_viewer_id order by viewed_at desc limit 40)
        || array(select listing_id from private.recommendation_events
                 where user_id = p_viewer_id and event_type = 'detail_view' order by seen_at desc limit 40))
      union all
      -- The first of a person's interests counts most.
      select subcategory.id, 8 - profile_interests.sort_order
      from public.profile_interests
      join public.interest_topics on interest_topics.id = topic_id
      join public.subcategories as subcategory on subcategory.slug = any (keywords)
      where profile_id = p_viewer_id
    ) as signals
    where subcategory_id is not null
    group by subcategory_id
    order by sum(weight) desc, subcategory_id
    limit 40
  );
end
$$;

create function public.record_recommendation_events(p_session_id text, p_request_id text, p_events jsonb) returns void
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_now timestamptz := clock_timestamp();
begin
  -- Guests' events are dropped: anybody could fill the table.
  if auth.uid() is null or jsonb_typeof(p_events) is distinct from 'array' then
    return;
  end if;
  perform private.wait_for_account_deletion();
  insert into private.recommendation_events (user_id, listing_id, event_type, source, seen_at)
  select distinct on (listing.id, event ->> 'event_type')
    auth.uid(),
    listing.id,
    event ->> 'event_type',
    coalesce(left(event ->> 'source', 40), ''),
    v_now
  from (
    select event
    from jsonb_array_elements(p_events) with ordinality as events (event, position)
    order by position
    limit 50
  ) as sent
  join lateral (
    select id
    from public.listings
    where id = private.uuid_or_null(event ->> 'listing_id')
    for key share
  ) as listing on true
  where event ->> 'event_type' in ('impression', 'detail_view')
  order by listing.id, event ->> 'event_type'
  on conflict (user_id, listing_id, event_type) do update set seen_at = excluded.seen_at;
end
$$;

create function public.suggest_search_keywords(
  p_session_id text,
  p_lat        float8 default null,
  p_lng        float8 default null
)
returns table (keyword text)
language plpgsql stable security definer
set search_path = ''
as $$
#variable_conflict use_column
declare
  v_viewer_id uuid := auth.uid();
  v_near int[] := private.cities_near(p_lat, p_lng);
begin
  return query
    with busy as (
      (select subcategory_id from private.listings_for(null)
       where city_id = any (v_near) order by sort_at desc, id desc limit 200)
      union all
      (select subcategory_id from private.listings_for(null) order by sort_at desc, id desc limit 200)
    ),
    suggestions as (
      select subcategories.name_es as keyword, 1 as origin, profile_interests.sort_order as position
      from public.profile_interests
      join public.interest_topics on interest_topics.id = topic_id
      join public.subcategories on subcategories.slug = keywords[1]
      where profile_id = v_viewer_id
      union all
      select name_es, 2, position::int
      from unnest(private.liked_subcategories(v_viewer_id, '{}')) with ordinality as liked (id, position)
      join public.subcategories using (id)
      where position <= 3
      union all
      select name_es, 3, (row_number() over (order by count(*) desc, subcategories.id))::int
      from busy
      join public.subcategories on subcategories.id = subcategory_id
      group by subcategories.id
    )
    select lower(keyword)
    from suggestions
    where keyword <> ''
    group by lower(keyword)
    order by min(origin * 1000 + position)
    limit 8;
end
$$;

grant execute on function
  public.record_recommendation_events(text, text, jsonb),
  public.suggest_search_keywords(text, float8, float8)
  to anon, authenticated;
