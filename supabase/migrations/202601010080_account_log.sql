-- The auth service keeps a log that names people by address and number. They leave it with their account.
create function private.forget_in_account_log(p_user_ids uuid[]) returns void
language sql volatile security definer set search_path = ''
as $$
  delete from auth.audit_log_entries
  where payload ->> 'actor_id' = any (p_user_ids::text[])
    or payload -> 'traits' ->> 'user_id' = any (p_user_ids::text[]);
$$;

create function private.forget_deleted_account() returns trigger
language plpgsql security definer set search_path = ''
as $$
begin
  perform private.forget_in_account_log(array[old.id]);
  return old;
end
$$;

-- Before the deletion, which everybody's writes have to wait for.
create trigger forget_deleted_account before delete on auth.users
  for each row
  when (old.email_confirmed_at is not null or old.phone_confirmed_at is not null)
  execute function private.forget_deleted_account();
