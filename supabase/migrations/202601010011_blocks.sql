create table public.blocked_users (
  blocker_id uuid references public.profiles on delete cascade,
  blocked_id uuid references public.profiles on delete cascade,
  created_at timestamptz not null default clock_timestamp(),
  primary key (blocker_id, blocked_id),
  check (blocker_id <> blocked_id)
);
create index on public.blocked_users (blocked_id);

alter table public.blocked_users enable row level security;
grant select, delete on public.blocked_users to authenticated;
grant insert (blocker_id, blocked_id) on public.blocked_users to authenticated;
create policy "blocker" on public.blocked_users to authenticated
  using (blocker_id = (select auth.uid()));

create function private.is_blocked(p_a uuid, p_b uuid) returns boolean
language plpgsql stable security definer
set search_path = ''
as $$
begin
  return exists (select from public.blocked_users where blocker_id = p_a and blocked_id = p_b)
      or exists (select from public.blocked_users where blocker_id = p_b and blocked_id = p_a);
end
$$;
grant execute on function private.is_blocked(uuid, uuid) to anon, authenticated;
