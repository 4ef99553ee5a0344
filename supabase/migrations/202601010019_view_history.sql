create table public.listing_view_history (
  user_id    uuid references public.profiles on delete cascade,
  listing_id uuid references public.listings on delete cascade,
  viewed_at  timestamptz not null default clock_timestamp(),
  primary key (user_id, listing_id)
);
create index on public.listing_view_history (user_id, viewed_at desc);
create index on public.listing_view_history (listing_id);

alter table public.listing_view_history enable row level security;
grant select, delete on public.listing_view_history to authenticated;
create policy "owner" on public.listing_view_history to authenticated
  using (user_id = (select auth.uid()));

-- Who is counted in view_count. Unlike the history, nobody can clear it.
create table private.counted_views (
  listing_id uuid references public.listings on delete cascade,
  user_id    uuid references public.profiles on delete cascade,
  primary key (listing_id, user_id)
);
create index on private.counted_views (user_id);

create function public.record_listing_view(p_listing_id uuid) returns void
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_user_id uuid := private.require_caller();
  v_now timestamptz := clock_timestamp();
begin
  if not exists (
    select
    from public.listings
    where id = p_listing_id
      and seller_id <> v_user_id
      and status in ('active', 'reserved', 'sold')
  ) then
    return;
  end if;

  update public.listing_view_history
  set viewed_at = v_now
  where user_id = v_user_id and listing_id = p_listing_id;
  if found then
    return;
  end if;

  insert into public.listing_view_history (user_id, listing_id, viewed_at)
  values (v_user_id, p_listing_id, v_now)
  on conflict do nothing;
  if found then
    insert into private.counted_views values (p_listing_id, v_user_id) on conflict do nothing;
    if found then
      update public.listings set view_count = view_count + 1 where id = p_listing_id;
    end if;
    delete from public.listing_view_history
    where user_id = v_user_id
      and listing_id in (
        select listing_id
        from public.listing_view_history
        where user_id = v_user_id
        order by viewed_at desc, listing_id
        offset private.setting('history_rows')
      );
  end if;
end
$$;
grant execute on function public.record_listing_view(uuid) to authenticated;
