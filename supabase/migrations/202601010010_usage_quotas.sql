create table private.usage_log (
  user_id uuid        not null references public.profiles on delete cascade,
  kind    text        not null,
  at      timestamptz not null default clock_timestamp()
);
create index on private.usage_log (user_id, kind, at);

-- Counts one more use of a kind, or raises the given error when the span's allowance is used up.
create function private.use_quota(p_user_id uuid, p_kind text, p_max int, p_seconds int, p_error text)
returns void
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_now timestamptz;
begin
  perform private.lock_key('quota:' || p_kind || ':' || p_user_id);
  v_now := clock_timestamp();
  if (
    select count(*)
    from private.usage_log
    where user_id = p_user_id
      and kind = p_kind
      and at > v_now - make_interval(secs => p_seconds)
  ) >= p_max then
    raise exception using message = p_error;
  end if;
  insert into private.usage_log (user_id, kind, at) values (p_user_id, p_kind, v_now);
end
$$;
