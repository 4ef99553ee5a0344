create table public.listing_photos (
  id           uuid primary key default gen_random_uuid(),
  listing_id   uuid not null references public.listings on delete cascade,
  storage_path text not null unique,
  sort_order   int  not null,  -- 0: the cover
  width        int check (width > 0),
  height       int check (height > 0)
);
create index on public.listing_photos (listing_id, sort_order);

create table public.listing_meetup_places (
  id         uuid   primary key default gen_random_uuid(),
  listing_id uuid   not null references public.listings on delete cascade,
  provider   text   not null check (provider in ('google', 'current')),
  place_id   text   check (char_length(place_id) <= 500),
  name       text   not null check (char_length(name) between 1 and 160),
  address    text   check (char_length(address) <= 300),
  lat        float8 not null check (lat between -90 and 90),
  lng        float8 not null check (lng between -180 and 180),
  sort_order int    not null
);
create index on public.listing_meetup_places (listing_id, sort_order);

alter table public.listing_photos        enable row level security;
alter table public.listing_meetup_places enable row level security;

grant select on public.listing_photos, public.listing_meetup_places to anon, authenticated;

create policy "with the listing" on public.listing_photos for select to anon, authenticated
  using (exists (select from public.listings where listings.id = listing_id));
create policy "with the listing" on public.listing_meetup_places for select to anon, authenticated
  using (exists (select from public.listings where listings.id = listing_id));
