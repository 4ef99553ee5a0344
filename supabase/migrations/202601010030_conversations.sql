-- One chat between a listing's seller and one buyer.
create table public.conversations (
  id                         uuid primary key default gen_random_uuid(),
  listing_id                 uuid not null references public.listings on delete cascade,
  buyer_id                   uuid not null references public.profiles on delete cascade,
  seller_id                  uuid not null references public.profiles on delete cascade,
  last_message_at            timestamptz not null default clock_timestamp(),
  buyer_last_read_at         timestamptz not null default clock_timestamp(),
  seller_last_read_at        timestamptz not null default clock_timestamp(),
  seller_first_reply_seconds float8,
  unique (listing_id, buyer_id),
  check (buyer_id <> seller_id)
);
create index on public.conversations (buyer_id, last_message_at desc);
create index on public.conversations (seller_id, last_message_at desc);

alter table public.conversations enable row level security;
grant select (id, listing_id, buyer_id, seller_id, last_message_at, buyer_last_read_at, seller_last_read_at)
  on public.conversations to authenticated;
create policy "parties read their conversations" on public.conversations
  for select to authenticated
  using (buyer_id = (select auth.uid()) or seller_id = (select auth.uid()));

create function private.is_party(p_conversation_id uuid) returns boolean
language plpgsql stable security definer set search_path = ''
as $$
begin
  return exists (
    select from public.conversations
    where id = p_conversation_id and auth.uid() in (buyer_id, seller_id)
  );
end
$$;
grant execute on function private.is_party to authenticated;

-- want_count: how many people started a conversation about the listing.
create function private.count_wants() returns trigger
language plpgsql security definer set search_path = ''
as $$
begin
  update public.listings l
  set want_count = greatest(0, l.want_count + case tg_op when 'INSERT' then c.conversations else -c.conversations end)
  from (select listing_id, count(*)::int as conversations from changed group by listing_id) c
  where l.id = c.listing_id;
  return null;
end
$$;
create trigger count_wants_after_insert after insert on public.conversations
  referencing new table as changed for each statement execute function private.count_wants();
create trigger count_wants_after_delete after delete on public.conversations
  referencing old table as changed for each statement execute function private.count_wants();
