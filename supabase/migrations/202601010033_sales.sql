create table public.listing_sales (
  id                       uuid primary key default gen_random_uuid(),
  listing_id               uuid not null references public.listings on delete cascade unique,
  conversation_id          uuid not null references public.conversations on delete cascade unique,
  offer_id                 uuid references public.listing_offers on delete cascade,
  buyer_id                 uuid not null references public.profiles on delete cascade,
  seller_id                uuid not null references public.profiles on delete cascade,
  sold_at                  timestamptz not null,
  -- What its reviews are about, whatever the seller makes of the listing later.
  title                    text not null,
  cover_path               text,
  review_window_started_at timestamptz -- when the first side rated the other
);
create index on public.listing_sales (offer_id) where offer_id is not null;
create index on public.listing_sales (buyer_id, sold_at desc);
create index on public.listing_sales (seller_id, sold_at desc);
create index on public.listing_sales (cover_path) where cover_path is not null;

alter table public.listing_sales enable row level security;
grant select on public.listing_sales to authenticated;
create policy "parties read their sales" on public.listing_sales
  for select to authenticated
  using (buyer_id = (select auth.uid()) or seller_id = (select auth.uid()));
