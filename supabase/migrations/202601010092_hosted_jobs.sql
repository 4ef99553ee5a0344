create extension if not exists pg_cron with schema pg_catalog;
create extension if not exists pg_net with schema extensions;

-- Calls a server function with the service key. Both secrets are put into the vault by hand:
-- project_url and service_role_key. Without them nothing is called.
create function private.call_function(p_name text) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_url text := (select decrypted_secret from vault.decrypted_secrets where name = 'project_url');
  v_key text := (select decrypted_secret from vault.decrypted_secrets where name = 'service_role_key');
begin
  if v_url is not null and v_key is not null then
    perform net.http_post(
      url := rtrim(v_url, '/') || '/functions/v1/' || p_name,
      headers := jsonb_build_object('Content-Type', 'application/json', 'Authorization', 'Bearer ' || v_key)
    );
  end if;
end
$$;

-- New pushes go out at once, with one call for each transaction.
create function private.send_new_pushes() returns trigger
language plpgsql security definer set search_path = ''
as $$
begin
  if coalesce(current_setting('brivola.is_push_requested', true), '') = '' then
    perform set_config('brivola.is_push_requested', 'yes', true);
    perform private.call_function('send-push');
  end if;
  return null;
exception
  when others then
    return null; -- the minute job sends what is left
end
$$;
create trigger send_new_pushes after insert on private.push_outbox
  for each statement execute function private.send_new_pushes();

select cron.schedule('expire-offers', '*/5 * * * *', 'select private.expire_offers()');
select cron.schedule('settle-reviews', '7 * * * *', 'select private.settle_reviews()');
select cron.schedule('drop-empty-drafts', '17 * * * *', 'select private.drop_empty_drafts()');
select cron.schedule('prune', '27 9 * * *', 'select private.prune()');
select cron.schedule('send-push', '* * * * *', $$select private.call_function('send-push')$$);
select cron.schedule('sweep-media', '37 9 * * *', $$select private.call_function('sweep-media')$$);
-- The scheduler logs every run and never clears that log itself.
select cron.schedule('prune-job-log', '47 9 * * *',
  $$delete from cron.job_run_details where start_time < now() - interval '7 days'$$);
