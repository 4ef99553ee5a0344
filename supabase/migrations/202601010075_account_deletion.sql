-- See private.wait_for_account_deletion. Who waits here has every new write queue up behind, so it is
-- done in short turns.
create function private.begin_account_deletion() returns trigger
language plpgsql security definer
set search_path = ''
set lock_timeout = '200ms'
as $$
begin
  loop
    begin
      perform private.lock_key('account deletion');
      return null;
    exception
      when lock_not_available then
        perform pg_sleep(0.05);
    end;
  end loop;
end
$$;

create trigger begin_account_deletion before delete on public.profiles
  for each statement execute function private.begin_account_deletion();

create function private.begin_write() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  perform private.wait_for_account_deletion();
  return null;
end
$$;

-- The app adds one row at a time, and takes away a whole history at most. A request with many thousands
-- would keep as many listings or people locked, and everybody's offers waiting, until it is done.
create function private.limit_rows() returns trigger
language plpgsql security definer
set search_path = ''
as $$
declare
  v_count int := coalesce(nullif(current_setting('brivola.written_rows', true), ''), '0')::int + 1;
begin
  if v_count > private.setting(case tg_op when 'INSERT' then 'rows_added_at_once' else 'rows_deleted_at_once' end) then
    raise exception 'rate_limited';
  end if;
  perform set_config('brivola.written_rows', v_count::text, true);
  return coalesce(new, old);
end
$$;

-- For every table that people write without a procedure: a migration that makes one calls this.
create function private.guard_writes(p_table regclass) returns void
language plpgsql volatile
set search_path = ''
as $$
begin
  execute format(
    $trigger$
      create trigger begin_write before insert or update or delete on %1$s
        for each statement
        when (current_user in ('anon', 'authenticated'))
        execute function private.begin_write();
      -- By its name it comes before the checks that lock something.
      create trigger begin_row before insert or delete on %1$s
        for each row
        when (current_user in ('anon', 'authenticated'))
        execute function private.limit_rows()
    $trigger$,
    p_table);
end
$$;

select private.guard_writes(oid)
from pg_class
where relnamespace = 'public'::regnamespace
  and relkind = 'r'
  and (
    has_any_column_privilege('authenticated', oid, 'insert, update')
    or has_table_privilege('authenticated', oid, 'delete')
  );

-- Put away listings can be many thousands, and nobody else misses them. They go in portions before the
-- account does, so that its deletion, for which all writes wait, stays short. True: there may be more.
create function public.svc_clear_listings(p_user_id uuid) returns boolean
language plpgsql security definer
set search_path = ''
set lock_timeout = '200ms'  -- whoever else needs these rows goes first
as $$
declare
  v_count int;
begin
  perform private.wait_for_account_deletion();
  delete from public.listings
  where id in (
    select id
    from public.listings as listing
    where seller_id = p_user_id
      and status in ('draft', 'deleted')
      and not exists (select from public.conversations where listing_id = listing.id)
      and not exists (select from public.listing_favorites where listing_id = listing.id)
    limit 1000
  );
  get diagnostics v_count = row_count;
  return v_count > 0;
exception
  when lock_not_available then
    return true;
end
$$;
grant execute on function public.svc_clear_listings to service_role;
