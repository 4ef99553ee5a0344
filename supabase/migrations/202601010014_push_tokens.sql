create table public.push_tokens (
  id         uuid primary key default gen_random_uuid(),
  user_id    uuid not null references public.profiles on delete cascade,
  token      text not null check (char_length(token) between 1 and 500),
  platform   text not null check (char_length(platform) <= 500),
  created_at timestamptz not null default clock_timestamp(),
  unique (user_id, token)
);
create index on public.push_tokens (token);

alter table public.push_tokens enable row level security;
grant select, insert, update, delete on public.push_tokens to authenticated;
create policy "owner" on public.push_tokens to authenticated using (user_id = (select auth.uid()));

-- A device belongs to the person who signed in last: it must not get the previous one's pushes.
create function private.claim_push_token() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  if new.user_id is distinct from auth.uid() then
    raise exception 'not_allowed';
  end if;
  perform private.lock_key('push_token:' || new.token);
  delete from public.push_tokens where token = new.token and user_id <> new.user_id;
  delete from public.push_tokens
  where id in (
    select id
    from public.push_tokens
    where user_id = new.user_id and token <> new.token
    order by created_at desc, id
    offset private.setting('push_tokens') - 1
  );
  new.created_at := clock_timestamp();  -- also when a device registers again
  return new;
end
$$;

create trigger claim_push_token before insert or update on public.push_tokens
  for each row
  when (current_user in ('anon', 'authenticated'))
  execute function private.claim_push_token();
