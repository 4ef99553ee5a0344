create table private.appeals (
  id             uuid primary key default gen_random_uuid(),
  user_id        uuid not null references public.profiles on delete cascade,
  subject_type   text not null check (subject_type in ('suspension', 'listing')),
  subject_id     uuid, -- the listing; null for a suspension
  suspension_id  uuid references private.suspensions on delete cascade,
  body           text not null check (char_length(body) between 1 and 2000),
  status         text not null default 'open' check (status in ('open', 'granted', 'denied')),
  moderator_note text check (char_length(moderator_note) <= 1000),
  created_at     timestamptz not null default clock_timestamp(),
  reviewed_at    timestamptz,
  reviewed_by    uuid references public.profiles on delete set null
);
create unique index appeals_one_open on private.appeals (coalesce(subject_id, suspension_id)) where status = 'open';
create index on private.appeals (user_id, created_at desc);
create index on private.appeals (status, created_at);
create index on private.appeals (suspension_id) where suspension_id is not null;
create index on private.appeals (reviewed_by) where reviewed_by is not null;
