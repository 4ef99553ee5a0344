create table public.cities (
  id         int    primary key check (id > 0),
  name       text   not null,
  state_name text   not null,
  population int,
  lat        float8 not null,
  lng        float8 not null,
  unique (name, state_name)
);
create index on public.cities (population desc nulls last, id);

alter table public.cities enable row level security;
grant select on public.cities to anon, authenticated;
create policy "everybody reads" on public.cities for select to anon, authenticated using (true);

create function public.nearest_city(p_lat float8, p_lng float8)
returns table (id int, name text)
language plpgsql stable security definer
set search_path = ''
as $$
#variable_conflict use_column
begin
  return query
    select id, name
    from public.cities
    order by private.distance_m(p_lat, p_lng, lat, lng), id
    limit 1;
end
$$;

create function public.city_center(p_city_id int)
returns table (lat float8, lng float8)
language plpgsql stable security definer
set search_path = ''
as $$
#variable_conflict use_column
begin
  return query select lat, lng from public.cities where id = p_city_id;
end
$$;

grant execute on function public.nearest_city(float8, float8), public.city_center(int)
  to anon, authenticated;
