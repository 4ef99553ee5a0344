create table public.listings (
  id                 uuid primary key default gen_random_uuid(),
  seller_id          uuid not null references public.profiles on delete cascade,
  -- What a search reads of every match stands first: a row is unpacked only as far as it is needed.
  lat                float8,
  lng                float8,
  sort_at            timestamptz not null generated always as (coalesce(bumped_at, created_at)) stored,
  status             text not null default 'draft'
                     check (status in ('draft', 'active', 'reserved', 'sold', 'removed', 'deleted')),
  subcategory_id     int references public.subcategories,
  search_text        text not null default '',  -- see private.listing_search_text
  title              text,
  description        text not null default '',
  price_mxn          int check (price_mxn between 0 and 10000000),  -- 0: free
  original_price_mxn int check (original_price_mxn between 0 and 10000000),
  category_id        int references public.categories,
  item_type_id       int references public.item_types,
  brand_id           int references public.brands,
  city_id            int references public.cities,
  brand_other        text check (brand_other is null or brand_id is null),
  condition          text check (condition in ('new', 'like_new', 'good', 'fair', 'for_parts')),
  offers_in_person   boolean not null default true,
  offers_shipping    boolean not null default false,
  draft_data         jsonb,
  favorite_count     int not null default 0 check (favorite_count >= 0),
  view_count         int not null default 0 check (view_count >= 0),
  want_count         int not null default 0 check (want_count >= 0),
  created_at         timestamptz not null default clock_timestamp(),
  bumped_at          timestamptz,
  -- What "removed" and "deleted" would make forget.
  was_published      boolean not null default false,
  was_sold           boolean not null default false,
  deleted_at         timestamptz,
  last_save_id       uuid,  -- see save_listing
  check (
    status in ('draft', 'deleted', 'removed')
    or (title is not null and price_mxn is not null and category_id is not null and condition is not null)
  )
);
create index on public.listings (seller_id, created_at desc, id desc);
create index on public.listings (category_id, status, sort_at desc, id desc);
create index on public.listings (subcategory_id, status, sort_at desc, id desc);
create index on public.listings (item_type_id, status, sort_at desc, id desc);
create index on public.listings (city_id, status, sort_at desc, id desc);
create index on public.listings (brand_id);
-- What private.clear_deleted_listings still has to clear.
create index on public.listings (deleted_at)
  where deleted_at is not null and (lat is not null or draft_data is not null or not was_published);
create index on public.listings (seller_id) where status = 'active';  -- small: counts read it alone
create index on public.listings (sort_at desc, id desc) where status = 'active';
create index on public.listings (price_mxn, sort_at desc, id desc) where status = 'active';
create index on public.listings (lat, lng) where status = 'active';
create index on public.listings using gin (search_text extensions.gin_trgm_ops) where status = 'active';

alter table public.listings enable row level security;

grant select (id, seller_id, title, description, price_mxn, original_price_mxn, category_id, subcategory_id,
              item_type_id, brand_id, city_id, brand_other, condition, offers_in_person, offers_shipping,
              status, draft_data, favorite_count, view_count, want_count, created_at, bumped_at,
              last_save_id)
  on public.listings to anon, authenticated;
-- The app names a draft row itself, so that asking again after a lost answer makes no second one.
grant insert (id, seller_id, status) on public.listings to authenticated;
grant update (status) on public.listings to authenticated;

create policy "everybody reads public ones" on public.listings for select to anon, authenticated
  using (status in ('reserved', 'sold') or (status = 'active' and not private.is_suspended(seller_id)));
create policy "seller reads own" on public.listings for select to authenticated
  using (seller_id = (select auth.uid()));
create policy "moderators read what was published" on public.listings for select to authenticated
  using (was_published and status <> 'draft' and (select public.is_moderator()));
create policy "seller starts a draft" on public.listings for insert to authenticated
  with check (seller_id = (select auth.uid()) and status = 'draft');
-- A change to somebody else's listing fails; a narrower "using" would let it pass without effect.
create policy "seller deletes" on public.listings for update to authenticated
  using (true) with check (seller_id = (select auth.uid()) and status = 'deleted');

-- Old links and posters still point at a listing whose row went with its seller's account.
create table private.retired_listing_ids (
  id uuid primary key
);

create function private.retire_listing_ids() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  insert into private.retired_listing_ids select id from gone where was_published on conflict do nothing;
  return null;
end
$$;

create trigger retire_listing_ids after delete on public.listings
  referencing old table as gone for each statement
  execute function private.retire_listing_ids();

create function private.check_new_draft() returns trigger
language plpgsql security definer
set search_path = ''
as $$
declare
  v_saved int;
  v_all int;
begin
  if new.seller_id is distinct from auth.uid() then
    raise exception 'not_allowed';
  end if;
  if private.is_suspended(new.seller_id) then
    raise exception 'user_suspended';
  end if;
  perform private.lock_key('drafts:' || new.seller_id);
  -- The app asks again for its own row, which may be the last one that there was room for.
  if exists (select from public.listings where id = new.id and seller_id = new.seller_id)
    or exists (select from private.retired_listing_ids where id = new.id) then
    raise unique_violation;
  end if;
  select count(*) filter (where title is not null or draft_data is not null), count(*)
  into v_saved, v_all
  from public.listings
  where seller_id = new.seller_id and status = 'draft';
  if v_saved >= private.setting('saved_drafts') or v_all >= private.setting('draft_rows') then
    raise exception 'too_many_drafts';
  end if;
  perform private.use_quota(new.seller_id, 'draft', private.setting('drafts_a_day'), 86400, 'rate_limit_listings');
  return new;
end
$$;

create trigger check_new_draft before insert on public.listings
  for each row
  when (current_user in ('anon', 'authenticated'))
  execute function private.check_new_draft();

create function private.remember_status() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  new.was_published := new.was_published or new.status in ('active', 'reserved', 'sold');
  new.deleted_at := case when new.status = 'deleted' then coalesce(new.deleted_at, clock_timestamp()) end;
  return new;
end
$$;

create trigger remember_status before insert or update of status on public.listings
  for each row execute function private.remember_status();
