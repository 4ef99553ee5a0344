create table public.reports (
  id          uuid primary key default gen_random_uuid(),
  reporter_id uuid references public.profiles on delete set null,
  target_type text not null check (target_type in ('listing', 'user', 'message', 'sale', 'handoff')),
  target_id   uuid not null,
  reason      text not null,
  details     text check (char_length(details) <= 1000),
  status      text not null default 'open' check (status in ('open', 'reviewed', 'actioned')),
  source      text not null default 'user' check (source in ('user', 'automated')),
  severity    text check (severity in ('high', 'medium', 'low')),
  created_at  timestamptz not null default clock_timestamp(),
  reviewed_at timestamptz
);
-- A repeated report answers 23505, which the app takes as success.
create unique index reports_one_open on public.reports (reporter_id, target_type, target_id) where status = 'open';
create index on public.reports (status, created_at);
create index on public.reports (target_type, target_id);
create index on public.reports (reporter_id) where reporter_id is not null;

alter table public.reports enable row level security;
grant insert (reporter_id, target_type, target_id, reason, details) on public.reports to authenticated;
create policy "people report in their own name" on public.reports
  for insert to authenticated with check (reporter_id = (select auth.uid()));
