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
    id text primary key, name text, public boolean, file_size_limit bigint, allowed_mime_types text[]);`;
