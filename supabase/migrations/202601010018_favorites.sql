create table public.listing_favorites (
  user_id    uuid references public.profiles on delete cascade,
  listing_id uuid references public.listings on delete cascade,
  created_at timestamptz not null default clock_timestamp(),
  primary key (user_id, listing_id)
);
create index on public.listing_favorites (user_id, created_at desc);
create index on public.listing_favorites (listing_id);

alter table public.listing_favorites enable row level security;
grant select, delete on public.listing_favorites to authenticated;
grant insert (user_id, listing_id) on public.listing_favorites to authenticated;

create policy "owner reads" on public.listing_favorites for select to authenticated
  using (user_id = (select auth.uid()));
create policy "owner adds a visible listing" on public.listing_favorites for insert to authenticated
  with check (
    user_id = (select auth.uid())
    and exists (select from public.listings where listings.id = listing_id)
  );
create policy "owner removes" on public.listing_favorites for delete to authenticated
  using (user_id = (select auth.uid()));

create function private.count_favorite() returns trigger
language plpgsql security definer
set search_path = ''
as $$
declare
  v_seller_id uuid;
  v_count int;
begin
  if tg_op = 'DELETE' then
    update public.listings set favorite_count = favorite_count - 1 where id = old.listing_id;
    return null;
  end if;

  update public.listings
  set favorite_count = favorite_count + 1
  where id = new.listing_id
  returning seller_id, favorite_count into v_seller_id, v_count;

  if v_count in (1, 5, 10, 25, 50, 100, 250, 500, 1000) and not exists (
    select
    from public.notifications
    where user_id = v_seller_id
      and type = 'favorite_milestone'
      and listing_id = new.listing_id
      and (params ->> 'count')::int = v_count
  ) then
    perform private.notify(v_seller_id, 'favorite_milestone', new.user_id, new.listing_id, null, null,
      jsonb_build_object('count', v_count));
  end if;
  return null;
end
$$;

create trigger count_favorite after insert or delete on public.listing_favorites
  for each row execute function private.count_favorite();
