-- See private.wait_for_account_deletion.
create function private.begin_account_deletion() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  perform private.lock_key('account deletion');
  return null;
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

-- On every table that people write without a procedure.
do $$
declare
  v_table regclass;
begin
  for v_table in
    select oid
    from pg_class
    where relnamespace = 'public'::regnamespace
      and relkind = 'r'
      and (
        has_any_column_privilege('authenticated', oid, 'insert, update')
        or has_table_privilege('authenticated', oid, 'delete')
      )
  loop
    execute format(
      $trigger$
        create trigger begin_write before insert or update or delete on %s
          for each statement
          when (current_user in ('anon', 'authenticated'))
          execute function private.begin_write()
      $trigger$,
      v_table);
  end loop;
end
$$;
