-- Anybody can register a stranger's address or number, with a password and metadata of their own. Whoever
-- then proves it starts afresh: without that password, and in the middle of signing up. The metadata is
-- set while the code is on its way, as the service writes back what it read before the confirmation. An
-- account that an administrator makes confirmed was never sent a code, and keeps both.
create function private.distrust_unproven_account() returns trigger
language plpgsql
set search_path = ''
as $$
begin
  new.raw_user_meta_data := '{"pending_signup": true}';
  if new.email_confirmed_at is not null or new.phone_confirmed_at is not null then
    new.encrypted_password := null;
  end if;
  return new;
end
$$;

create trigger distrust_unproven_account before update on auth.users
  for each row
  when (old.email_confirmed_at is null and old.phone_confirmed_at is null
        and new.confirmation_sent_at is not null)
  execute function private.distrust_unproven_account();

-- An address whose code nobody used is free again after an hour. A number, whose code lasts ten minutes,
-- is so after fifteen: until then its owner can't add it to an account.
create function private.drop_unproven_accounts() returns void
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_ids uuid[] := array(
    select id
    from auth.users
    where email_confirmed_at is null
      and phone_confirmed_at is null
      and greatest(confirmation_sent_at, recovery_sent_at)
        < clock_timestamp() - case when phone is null then interval '1 hour' else interval '15 minutes' end
    limit 100
    for update skip locked
  );
begin
  if v_ids <> '{}' then
    perform private.forget_in_account_log(v_ids);
    delete from auth.users where id = any (v_ids);
  end if;
end
$$;
