create table public.messages (
  id                 uuid primary key default gen_random_uuid(),
  conversation_id    uuid not null references public.conversations on delete cascade,
  sender_id          uuid not null references public.profiles on delete cascade,
  body               text not null,
  kind               text not null
                     check (kind in ('text', 'image', 'location', 'listing', 'offer', 'review', 'handoff')),
  offer_id           uuid references public.listing_offers on delete cascade,
  offer_event        text check (offer_event in
                       ('created', 'countered', 'accepted', 'rejected', 'withdrawn', 'released')),
  review_id          uuid references public.listing_reviews on delete cascade,
  handoff_id         uuid references public.listing_handoffs on delete cascade,
  handoff_event      text check (handoff_event in ('delivered', 'confirmed', 'cancelled')),
  location_lat       float8,
  location_lng       float8,
  location_label     text,
  location_address   text,
  image_storage_path text,
  image_width        int,
  image_height       int,
  image_size_bytes   int,
  shared_listing_id  uuid references public.listings on delete set null,
  created_at         timestamptz not null default clock_timestamp()
);
create index on public.messages (conversation_id, created_at desc, id desc);
create index on public.messages (sender_id, created_at);
create index on public.messages (image_storage_path) where image_storage_path is not null;
create index on public.messages (offer_id) where offer_id is not null;
create index on public.messages (review_id) where review_id is not null;
create index on public.messages (handoff_id) where handoff_id is not null;
create index on public.messages (shared_listing_id) where shared_listing_id is not null;

alter table public.messages enable row level security;
grant select on public.messages to authenticated;
-- Offer, review and hand-off cards cannot be forged: their columns are not the client's to write.
-- The sender names a message, so that sending it again after a lost answer can't store it twice.
grant insert (
  id, conversation_id, sender_id, body, kind,
  location_lat, location_lng, location_label, location_address,
  image_storage_path, image_width, image_height, image_size_bytes, shared_listing_id
) on public.messages to authenticated;
create policy "parties read the messages" on public.messages
  for select to authenticated using (private.is_party(conversation_id));
create policy "parties write messages of their own" on public.messages
  for insert to authenticated
  with check (sender_id = (select auth.uid()) and private.is_party(conversation_id));
