create table public.saved_searches (
  id             uuid    primary key default gen_random_uuid(),
  user_id        uuid    not null references public.profiles on delete cascade,
  label          text    not null check (char_length(label) <= 60),
  notify         boolean not null,
  query          text    check (char_length(query) <= 500),
  -- No foreign keys: a category that goes away must not widen the search.
  category_id    int,
  subcategory_id int,
  item_type_id   int,
  min_price      numeric check (char_length(min_price::text) <= 500),
  max_price      numeric check (char_length(max_price::text) <= 500),
  city_id        int     references public.cities,
  state_name     text    check (char_length(state_name) <= 500),
  lat            float8  check (lat between -90 and 90),
  lng            float8  check (lng between -180 and 180),
  radius_km      int     check (radius_km between 1 and 20000),
  created_at     timestamptz not null default clock_timestamp()
);
create index on public.saved_searches (user_id, created_at desc);
create index on public.saved_searches (city_id);

alter table public.saved_searches enable row level security;

grant select, delete on public.saved_searches to authenticated;
grant insert (user_id, label, notify, query, category_id, subcategory_id, item_type_id, min_price, max_price,
              city_id, state_name, lat, lng, radius_km)
  on public.saved_searches to authenticated;
grant update (label, notify) on public.saved_searches to authenticated;

create policy "owner" on public.saved_searches to authenticated using (user_id = (select auth.uid()));

create function private.check_saved_search() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  if new.user_id is distinct from auth.uid() then
    raise exception 'not_allowed';
  end if;
  perform private.lock_key('saved_searches:' || new.user_id);
  if (select count(*) from public.saved_searches where user_id = new.user_id)
    >= private.setting('saved_searches')
  then
    raise exception 'saved_search_limit';
  end if;
  new.lat := private.round_degrees(new.lat);
  new.lng := private.round_degrees(new.lng);
  return new;
end
$$;

create trigger check_saved_search before insert on public.saved_searches
  for each row
  when (current_user in ('anon', 'authenticated'))
  execute function private.check_saved_search();
