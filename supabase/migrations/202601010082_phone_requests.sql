-- The auth service looks for a number's code with only one of the accounts that asked for that number. The
-- last to ask counts, or a request that nobody ever confirms would keep its owner from it for good.
create function private.drop_older_phone_requests() returns trigger
language plpgsql
set search_path = ''
as $$
begin
  update auth.users
  set phone_change = '', phone_change_token = ''
  where id in (
    select id from auth.users where phone_change = new.phone_change and id <> new.id for update skip locked
  );
  return null;
end
$$;

create trigger drop_older_phone_requests after update of phone_change on auth.users
  for each row when (new.phone_change <> '')
  execute function private.drop_older_phone_requests();
