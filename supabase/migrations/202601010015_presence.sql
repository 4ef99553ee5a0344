create table public.user_presence (
  user_id      uuid        primary key references public.profiles on delete cascade,
  last_seen_at timestamptz not null,
  online_until timestamptz not null
);

alter table public.user_presence enable row level security;
grant select on public.user_presence to authenticated;
create policy "signed in, unless blocked" on public.user_presence for select to authenticated
  using (not private.is_blocked(user_id, (select auth.uid())));

-- One row for each running app of a person.
create table private.presence_clients (
  user_id      uuid        references public.profiles on delete cascade,
  client_id    uuid,
  online_until timestamptz not null,
  primary key (user_id, client_id)
);
create index on private.presence_clients (online_until);

create function public.heartbeat_user_presence(p_client_id uuid) returns void
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_user_id uuid := private.require_caller();
  v_now timestamptz := clock_timestamp();
  v_online_until timestamptz := v_now + make_interval(secs => private.setting('presence_seconds'));
begin
  -- First the shared row: it makes a person's apps wait for each other.
  insert into public.user_presence (user_id, last_seen_at, online_until)
  values (v_user_id, v_now, v_online_until)
  on conflict (user_id) do update
    set last_seen_at = excluded.last_seen_at,
        online_until = excluded.online_until;

  insert into private.presence_clients (user_id, client_id, online_until)
  values (v_user_id, coalesce(p_client_id, v_user_id), v_online_until)
  on conflict (user_id, client_id) do update set online_until = excluded.online_until;

  delete from private.presence_clients
  where user_id = v_user_id
    and client_id not in (
      select client_id
      from private.presence_clients
      where user_id = v_user_id and online_until > v_now
      order by online_until desc, client_id
      limit private.setting('presence_clients')
    );
end
$$;

create function public.leave_user_presence(p_client_id uuid) returns void
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_user_id uuid := private.require_caller();
  v_now timestamptz := clock_timestamp();
begin
  perform from public.user_presence where user_id = v_user_id for update;
  delete from private.presence_clients
  where user_id = v_user_id and client_id = coalesce(p_client_id, v_user_id);

  update public.user_presence
  set online_until = coalesce(others.online_until, v_now),
      last_seen_at = case when others.online_until is null then v_now else last_seen_at end
  from (
    select max(online_until) as online_until
    from private.presence_clients
    where user_id = v_user_id and online_until > v_now
  ) as others
  where user_id = v_user_id;
end
$$;

create function public.get_listing_seller_presence(p_listing_id uuid)
returns table (user_id uuid, last_seen_at timestamptz, online_until timestamptz)
language plpgsql stable security definer
set search_path = ''
as $$
#variable_conflict use_column
declare
  v_user_id uuid := private.require_caller();
begin
  return query
    select presence.user_id, presence.last_seen_at, presence.online_until
    from public.listings
    join public.user_presence as presence on presence.user_id = listings.seller_id
    where listings.id = p_listing_id
      and not private.is_blocked(listings.seller_id, v_user_id);
end
$$;

grant execute on function
  public.heartbeat_user_presence(uuid),
  public.leave_user_presence(uuid),
  public.get_listing_seller_presence(uuid)
  to authenticated;
