create extension if not exists pg_cron with schema pg_catalog;
create extension if not exists pg_net with schema extensions;

-- Calls a server function. Its address and key are put into the vault by hand.
create function private.call_function(p_name text) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_url text := (select decrypted_secret from vault.decrypted_secrets where name = 'project_url');
  v_key text := (select decrypted_secret from vault.decrypted_secrets where name = 'secret_key');
begin
  if v_url is null or v_key is null then
    raise exception 'The vault needs project_url and secret_key';
  end if;
  perform net.http_post(
    url := rtrim(v_url, '/') || '/functions/v1/' || p_name,
    headers := jsonb_build_object('Content-Type', 'application/json', 'apikey', v_key),
    timeout_milliseconds := 60000
  );
end
$$;

-- A call's answer comes after its job has counted as succeeded, so this job fails in its place.
create function private.check_function_calls() returns void
language plpgsql set search_path = ''
as $$
declare
  v_failures text := (
    select string_agg(distinct coalesce(status_code::text, error_msg, 'no answer'), ', ')
    from net._http_response
    where created > now() - interval '10 minutes' and status_code is distinct from 200
  );
begin
  if v_failures is not null then
    raise exception 'Calls of server functions failed: %', v_failures
      using hint = '401 means that secret_key in the vault is no secret key of this project.';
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

select cron.schedule('tell-listing-news', '5 seconds', 'select private.tell_listing_news()');
select cron.schedule('expire-offers', '*/5 * * * *', 'select private.expire_offers()');
select cron.schedule('settle-reviews', '7 * * * *', 'select private.settle_reviews()');
select cron.schedule('drop-empty-drafts', '17 * * * *', 'select private.drop_empty_drafts()');
select cron.schedule('drop-unproven-accounts', '*/10 * * * *', 'select private.drop_unproven_accounts()');
select cron.schedule('prune', '27 9 * * *', 'select private.prune()');
select cron.schedule('send-push', '* * * * *', $$select private.call_function('send-push')$$);
select cron.schedule('check-uploads', '* * * * *', $$select private.call_function('check-uploads')$$);
select cron.schedule('sweep-media', '37 9 * * *', $$select private.call_function('sweep-media')$$);
select cron.schedule('check-function-calls', '*/5 * * * *', 'select private.check_function_calls()');
-- The scheduler logs every run and never clears that log itself.
select cron.schedule('prune-job-log', '47 9 * * *',
  $$delete from cron.job_run_details where start_time < now() - interval '7 days'$$);
