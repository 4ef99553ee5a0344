create table public.user_follows (
  follower_id  uuid references public.profiles on delete cascade,
  following_id uuid references public.profiles on delete cascade,
  created_at   timestamptz not null default clock_timestamp(),
  primary key (follower_id, following_id),
  check (follower_id <> following_id)
);
create index on public.user_follows (following_id, created_at desc);
create index on public.user_follows (follower_id, created_at desc);

alter table public.user_follows enable row level security;
grant select, delete on public.user_follows to authenticated;
grant insert (follower_id, following_id) on public.user_follows to authenticated;
create policy "follower" on public.user_follows to authenticated
  using (follower_id = (select auth.uid()));

-- A follow and a block of the same two people must not pass each other.
create function private.lock_pair(p_a uuid, p_b uuid) returns void
language plpgsql volatile
set search_path = ''
as $$
begin
  perform private.lock_key('pair:' || least(p_a, p_b) || ':' || greatest(p_a, p_b));
end
$$;

create function private.check_follow() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  if new.follower_id is distinct from auth.uid() then
    raise exception 'not_allowed';
  end if;
  perform private.use_quota(new.follower_id, 'follow', private.setting('follows_an_hour'), 3600, 'rate_limited');
  perform private.lock_pair(new.follower_id, new.following_id);
  if private.is_blocked(new.follower_id, new.following_id) then
    raise exception 'blocked';
  end if;
  return new;
end
$$;

create trigger check_follow before insert on public.user_follows
  for each row
  when (current_user in ('anon', 'authenticated'))
  execute function private.check_follow();

create function private.count_follows() returns trigger
language plpgsql security definer
set search_path = ''
as $$
declare
  v_change int := case tg_op when 'INSERT' then 1 else -1 end;
begin
  -- In one order, or people who follow each other, or several others, at the same moment deadlock.
  perform from public.profiles
  where id in (select unnest(array[follower_id, following_id]) from changed)
  order by id
  for no key update;

  update public.profiles
  set following_count = following_count + v_change * made,
      follower_count = follower_count + v_change * received
  from (
    select
      person_id,
      count(*) filter (where person_id = follower_id) as made,
      count(*) filter (where person_id = following_id) as received
    from changed, unnest(array[follower_id, following_id]) as person_id
    group by person_id
  ) as follows
  where id = person_id;
  return null;
end
$$;

create trigger count_follows_after_insert after insert on public.user_follows
  referencing new table as changed for each statement execute function private.count_follows();
create trigger count_follows_after_delete after delete on public.user_follows
  referencing old table as changed for each statement execute function private.count_follows();

create function private.announce_follow() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  if not private.is_suspended(new.follower_id) and not exists (
    select
    from public.notifications
    where user_id = new.following_id
      and created_at > clock_timestamp() - interval '1 day'
      and type = 'new_follower'
      and actor_id = new.follower_id
  ) then
    perform private.notify(new.following_id, 'new_follower', new.follower_id, null, null, null, '{}');
  end if;
  return null;
end
$$;

create trigger announce_follow after insert on public.user_follows
  for each row execute function private.announce_follow();

create function private.end_follows() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  perform private.lock_pair(blocker_id, blocked_id) from changed;
  delete from public.user_follows
  using changed
  where (follower_id, following_id) in ((blocker_id, blocked_id), (blocked_id, blocker_id));
  return null;
end
$$;

create trigger end_follows after insert on public.blocked_users
  referencing new table as changed for each statement execute function private.end_follows();
