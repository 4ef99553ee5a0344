-- What the local auth service keeps beside the hosted columns above. Codes and links are hashed.
alter table auth.users
  add column new_email       text,
  add column last_sign_in_at timestamptz,
  add column updated_at      timestamptz not null default now();

create unique index on auth.users (email);
create unique index on auth.users (phone);

-- A refresh token is signed and names its session and turn, so only the turn is stored.
create table auth.sessions (
  id            uuid primary key default gen_random_uuid(),
  user_id       uuid not null references auth.users on delete cascade,
  method        text not null,
  turn          int not null default 0,
  turns_used_at timestamptz[] not null default '{}',
  is_revoked    boolean not null default false,
  created_at    timestamptz not null default now()
);
create index on auth.sessions (user_id);

-- One pending code or link for each user and purpose; the newest counts.
create table auth.one_time_codes (
  user_id        uuid not null references auth.users on delete cascade,
  purpose        text not null,
  sent_to        text not null,
  code_hash      text,
  link_hash      text,
  code_challenge text,
  created_at     timestamptz not null default now(),
  primary key (user_id, purpose)
);
create index on auth.one_time_codes (sent_to);
create unique index on auth.one_time_codes (link_hash);

-- What an opened link or a provider's answer leaves for the client to exchange.
create table auth.exchange_codes (
  code_hash      text primary key,
  user_id        uuid not null references auth.users on delete cascade,
  method         text not null,
  code_challenge text not null,
  created_at     timestamptz not null default now()
);

create table auth.last_sent (
  sent_to text not null,
  purpose text not null,
  sent_at timestamptz not null,
  primary key (sent_to, purpose)
);
