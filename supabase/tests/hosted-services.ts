/** A stand-in goes by the name of what it stands for. */
const extension = (oid: number, name: string) => `
  insert into pg_extension (oid, extname, extowner, extnamespace, extrelocatable, extversion)
    values (${oid}, '${name}', current_user::regrole, 'extensions'::regnamespace, false, '0');`;

/** As much of the hosted project's vault, requests and buckets as its migrations touch. */
export const HOSTED_SERVICES = `
  create schema vault;
  create table vault.decrypted_secrets (name text, decrypted_secret text);
  insert into vault.decrypted_secrets values ('project_url', 'https://project/'), ('secret_key', 'key');
  create schema net;
  create table net.requests (url text, headers jsonb);
  create table net._http_response (status_code int, error_msg text, created timestamptz default now());
  create function net.http_post(url text, headers jsonb, timeout_milliseconds int) returns void
    language sql as 'insert into net.requests values ($1, $2)';
  create table storage.buckets (
    id text primary key, name text, public boolean, file_size_limit bigint, allowed_mime_types text[]);
  ${extension(999999, 'pg_net')}`;

/** As much of pg_cron, where it can't be had. */
export const SCHEDULER = `
  create schema cron;
  create table cron.job (jobid bigserial, jobname text unique, schedule text, command text);
  create table cron.job_run_details (start_time timestamptz);
  create function cron.schedule(name text, schedule text, command text) returns bigint
    language sql security definer
    as 'insert into cron.job (jobname, schedule, command) values ($1, $2, $3) returning jobid';
  grant select on cron.job to postgres;
  grant select, delete on cron.job_run_details to postgres;
  ${extension(999998, 'pg_cron')}`;
