create table public.categories (
  id         int  primary key check (id > 0),
  slug       text not null unique,
  name_es    text not null,
  name_en    text not null,
  kind       text,           -- 'service' for what is done, not handed over
  short_es   text,
  short_en   text,
  sort_order int  not null
);

create table public.subcategories (
  id            int     primary key check (id > 0),
  category_id   int     not null references public.categories on delete cascade,
  slug          text    not null,
  name_es       text    not null,
  name_en       text,
  is_selectable boolean not null default true,  -- false: an item type must be chosen
  sort_order    int     not null,
  unique (category_id, slug)
);

create table public.item_types (
  id             int  primary key check (id > 0),
  subcategory_id int  not null references public.subcategories on delete cascade,
  slug           text not null,
  name_es        text not null,
  name_en        text,
  sort_order     int  not null,
  unique (subcategory_id, slug)
);

create table public.brands (
  id             int  primary key check (id > 0),
  subcategory_id int  not null references public.subcategories on delete cascade,
  slug           text not null,
  name_es        text not null,
  sort_order     int  not null,
  unique (subcategory_id, slug)
);

alter table public.categories    enable row level security;
alter table public.subcategories enable row level security;
alter table public.item_types    enable row level security;
alter table public.brands        enable row level security;

grant select on public.categories, public.subcategories, public.item_types, public.brands
  to anon, authenticated;

create policy "everybody reads" on public.categories    for select to anon, authenticated using (true);
create policy "everybody reads" on public.subcategories for select to anon, authenticated using (true);
create policy "everybody reads" on public.item_types    for select to anon, authenticated using (true);
create policy "everybody reads" on public.brands        for select to anon, authenticated using (true);
