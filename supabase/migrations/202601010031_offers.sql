create table public.listing_offers (
  id              uuid primary key default gen_random_uuid(),
  listing_id      uuid not null references public.listings on delete cascade,
  conversation_id uuid not null references public.conversations on delete cascade,
  buyer_id        uuid not null references public.profiles on delete cascade,
  seller_id       uuid not null references public.profiles on delete cascade,
  created_by      uuid not null references public.profiles on delete cascade,
  amount_mxn      int not null check (amount_mxn between 1 and 10000000),
  status          text not null default 'pending'
                  check (status in ('pending', 'accepted', 'rejected', 'countered', 'withdrawn', 'expired')),
  parent_offer_id uuid references public.listing_offers on delete set null,
  expires_at      timestamptz,
  created_at      timestamptz not null default clock_timestamp(),
  responded_at    timestamptz
);
create unique index listing_offers_one_pending on public.listing_offers (conversation_id) where status = 'pending';
create index on public.listing_offers (listing_id, buyer_id, created_at desc);
create index on public.listing_offers (listing_id, responded_at) where status = 'accepted';
create index on public.listing_offers (expires_at) where status = 'pending';
create index on public.listing_offers (conversation_id);
create index on public.listing_offers (buyer_id);
create index on public.listing_offers (seller_id);
create index on public.listing_offers (created_by);
create index on public.listing_offers (parent_offer_id) where parent_offer_id is not null;

alter table public.listing_offers enable row level security;
grant select on public.listing_offers to authenticated;
create policy "parties read their offers" on public.listing_offers
  for select to authenticated
  using (buyer_id = (select auth.uid()) or seller_id = (select auth.uid()));
