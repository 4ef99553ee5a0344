-- The auth service mails about each new password, with nothing to wait for in between, and everybody's
-- mails share one limit. A refusal undoes the new password before its mail has gone out. Who has asked for
-- a mail since the last one may always choose, or a thief with a session could keep the owner from it.
create function private.limit_new_passwords() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  perform private.use_quota(new.id, 'password', private.setting('passwords_an_hour'), 3600, 'rate_limited');
  return null;
end
$$;

create trigger limit_new_passwords after update of encrypted_password on auth.users
  for each row
  when (new.encrypted_password is distinct from old.encrypted_password and new.encrypted_password <> ''
        and old.recovery_sent_at is null)
  execute function private.limit_new_passwords();
