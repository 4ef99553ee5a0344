-- Carries an accepted offer through to the sale; the listing is held while it is open.
create table public.listing_handoffs (
  id              uuid primary key default gen_random_uuid(),
  listing_id      uuid not null references public.listings on delete cascade,
  offer_id        uuid not null references public.listing_offers on delete cascade,
  conversation_id uuid not null references public.conversations on delete cascade,
  seller_id       uuid not null references public.profiles on delete cascade,
  buyer_id        uuid not null references public.profiles on delete cascade,
  status          text not null default 'arranging'
                  check (status in ('arranging', 'awaiting_buyer', 'completed', 'cancelled')),
  created_at      timestamptz not null default clock_timestamp(),
  delivered_at    timestamptz,
  confirmed_at    timestamptz,
  cancelled_at    timestamptz
);
create unique index listing_handoffs_one_open on public.listing_handoffs (listing_id)
  where status in ('arranging', 'awaiting_buyer');
create index on public.listing_handoffs (listing_id);
create index on public.listing_handoffs (offer_id);
create index on public.listing_handoffs (conversation_id, created_at desc);
create index on public.listing_handoffs (buyer_id);
create index on public.listing_handoffs (seller_id);

alter table public.listing_handoffs enable row level security;
grant select on public.listing_handoffs to authenticated;
create policy "parties read their hand-offs" on public.listing_handoffs
  for select to authenticated
  using (buyer_id = (select auth.uid()) or seller_id = (select auth.uid()));

-- An open hand-off vanishes when one party deletes the account: the item is for sale again.
create function private.free_listing_of_lost_handoff() returns trigger
language plpgsql security definer set search_path = ''
as $$
begin
  update public.listings set status = 'active' where id = old.listing_id and status = 'reserved';
  return null;
end
$$;
create trigger free_listing after delete on public.listing_handoffs
  for each row when (old.status in ('arranging', 'awaiting_buyer'))
  execute function private.free_listing_of_lost_handoff();
