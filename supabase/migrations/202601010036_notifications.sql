-- title and body stay empty: the app words a notification from its type and params, in its own language.
-- Only a type that installed apps don't know yet needs them.
create table public.notifications (
  id              uuid primary key default gen_random_uuid(),
  user_id         uuid not null references public.profiles on delete cascade,
  type            text not null,
  actor_id        uuid references public.profiles on delete cascade,
  listing_id      uuid references public.listings on delete set null,
  conversation_id uuid references public.conversations on delete cascade,
  sale_id         uuid references public.listing_sales on delete cascade,
  title           text,
  body            text,
  params          jsonb not null check (jsonb_typeof(params) = 'object' and params <> '{}'),
  read_at         timestamptz,
  created_at      timestamptz not null default clock_timestamp()
);
create index on public.notifications (user_id, created_at desc);
create index on public.notifications (user_id) where read_at is null;
create index on public.notifications (actor_id) where actor_id is not null;
create index on public.notifications (listing_id) where listing_id is not null;
create index on public.notifications (conversation_id) where conversation_id is not null;
create index on public.notifications (sale_id) where sale_id is not null;

alter table public.notifications enable row level security;
grant select, update (read_at) on public.notifications to authenticated;
create policy "people read their notifications" on public.notifications
  for select to authenticated using (user_id = (select auth.uid()));
create policy "people mark their notifications read" on public.notifications
  for update to authenticated using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
