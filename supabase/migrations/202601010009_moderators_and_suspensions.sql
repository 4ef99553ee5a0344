create table private.moderators (
  user_id uuid primary key references public.profiles on delete cascade
);

create table private.suspensions (
  id              uuid primary key default gen_random_uuid(),
  user_id         uuid not null references public.profiles on delete cascade,
  suspended_at    timestamptz not null default clock_timestamp(),
  suspended_until timestamptz,  -- null: without end
  reason          text check (reason in ('spam', 'scam', 'prohibited', 'offensive', 'other')),
  note            text,
  lifted_at       timestamptz,
  created_by      uuid references public.profiles on delete set null
);
create index on private.suspensions (user_id) where lifted_at is null;
create index on private.suspensions (user_id);
create index on private.suspensions (created_by);

create view private.suspensions_in_force as
select *
from private.suspensions
where lifted_at is null and (suspended_until is null or suspended_until > now());

create function private.is_suspended(p_user_id uuid) returns boolean
language plpgsql stable security definer
set search_path = ''
as $$
begin
  return exists (select from private.suspensions_in_force where user_id = p_user_id);
end
$$;
grant execute on function private.is_suspended(uuid) to anon, authenticated;

-- A suspended moderator has no moderator's rights.
create view private.acting_moderators as
select user_id
from private.moderators
where not exists (select from private.suspensions_in_force where user_id = moderators.user_id);

create function public.is_moderator() returns boolean
language plpgsql stable security definer
set search_path = ''
as $$
begin
  return exists (select from private.acting_moderators where user_id = auth.uid());
end
$$;
grant execute on function public.is_moderator() to authenticated;
