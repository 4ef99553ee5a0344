-- The part of the hosted auth schema that the migrations lean on.
create schema auth;
grant usage on schema auth to anon, authenticated, service_role;

create table auth.users (
  id                   uuid primary key default gen_random_uuid(),
  email                text,
  phone                text,
  encrypted_password   text,
  email_confirmed_at   timestamptz,
  phone_confirmed_at   timestamptz,
  confirmation_sent_at timestamptz,
  recovery_sent_at     timestamptz,
  phone_change         text default '',
  phone_change_token   text default '',
  raw_user_meta_data   jsonb,
  raw_app_meta_data    jsonb,
  created_at           timestamptz not null default now()
);

create table auth.identities (
  id              uuid primary key default gen_random_uuid(),
  user_id         uuid not null references auth.users on delete cascade,
  provider        text not null,
  provider_id     text not null,
  identity_data   jsonb not null default '{}',
  last_sign_in_at timestamptz,
  created_at      timestamptz not null default now(),
  updated_at      timestamptz not null default now(),
  unique (provider, provider_id)
);
create index on auth.identities (user_id);

create table auth.audit_log_entries (
  id         uuid primary key,
  payload    json,
  created_at timestamptz
);

create function auth.jwt() returns jsonb
language sql stable
as $$ select nullif(current_setting('request.jwt.claims', true), '')::jsonb $$;

create function auth.uid() returns uuid
language sql stable
as $$ select (nullif(current_setting('request.jwt.claims', true), '')::jsonb ->> 'sub')::uuid $$;

create function auth.role() returns text
language sql stable
as $$ select nullif(current_setting('request.jwt.claims', true), '')::jsonb ->> 'role' $$;
