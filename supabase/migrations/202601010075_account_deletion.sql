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

-- For the deletion of an account all writes wait, so a large one is emptied before, for a second at a
-- time. Some rows of each kind stay until the end, the newest listings among them: a small account goes at
-- once or not at all.
-- True: there may be more.
create function public.svc_clear_account(p_user_id uuid, p_kept int default 50) returns boolean
language plpgsql security definer
set search_path = ''
set lock_timeout = '200ms'  -- whoever else needs these rows goes first
as $$
declare
  v_table text;
  v_condition text;
  v_count int;
  v_listing_id uuid;
  v_is_kept boolean;
begin
  perform private.wait_for_account_deletion();
  for v_table, v_condition in
    values
      ('public.notifications', 'actor_id = $1'),
      ('public.notifications', 'user_id = $1'),
      ('public.user_follows', 'following_id = $1'),
      ('public.user_follows', 'follower_id = $1'),
      ('public.listing_favorites', 'user_id = $1'),
      -- The others' go with the conversations too.
      ('public.messages',
       'conversation_id = any (array(select id from public.conversations where $1 in (buyer_id, seller_id)))')
  loop
    loop
      execute format(
        'delete from %1$s where ctid = any (array(select ctid from %1$s where %2$s offset $2 limit 1000))',
        v_table, v_condition)
      using p_user_id, p_kept;
      get diagnostics v_count = row_count;
      exit when v_count = 0;
      if clock_timestamp() > now() + interval '1 second' then
        return true;
      end if;
    end loop;
  end loop;

  for v_listing_id, v_is_kept in
    select id, row_number() over (order by created_at desc, id desc) <= p_kept
    from public.listings
    where seller_id = p_user_id
    order by created_at, id
  loop
    delete from private.recommendation_events where listing_id = v_listing_id;
    delete from private.counted_views where listing_id = v_listing_id;
    delete from public.listing_view_history where listing_id = v_listing_id;
    update public.notifications set listing_id = null where listing_id = v_listing_id;
    if not v_is_kept then
      delete from public.listings where id = v_listing_id;
    end if;
    if clock_timestamp() > now() + interval '1 second' then
      return true;
    end if;
  end loop;
  return false;
exception
  when lock_not_available then
    return true;
end
$$;
grant execute on function public.svc_clear_account to service_role;
