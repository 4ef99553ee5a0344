create table public.interest_topics (
  id         int    primary key check (id > 0),
  slug       text   not null unique,
  name_es    text   not null,
  name_en    text   not null,
  icon       text   not null,
  sort_order int    not null,
  keywords   text[] not null default '{}'  -- slugs of its subcategories, the most typical first
);

alter table public.interest_topics enable row level security;
grant select (id, slug, name_es, name_en, icon, sort_order) on public.interest_topics
  to anon, authenticated;
create policy "everybody reads" on public.interest_topics for select to anon, authenticated using (true);

create table public.profile_interests (
  profile_id uuid references public.profiles on delete cascade,
  topic_id   int  references public.interest_topics on delete cascade,
  sort_order int  not null,
  primary key (profile_id, topic_id)
);
create index on public.profile_interests (topic_id);

alter table public.profile_interests enable row level security;
grant select on public.profile_interests to anon, authenticated;
create policy "everybody reads" on public.profile_interests for select to anon, authenticated using (true);

create table public.profile_response_stats (
  profile_id              uuid primary key references public.profiles on delete cascade,
  responded_count         int  not null default 0 check (responded_count >= 0),
  median_response_seconds float8
);

alter table public.profile_response_stats enable row level security;
grant select on public.profile_response_stats to anon, authenticated;
create policy "everybody reads" on public.profile_response_stats for select to anon, authenticated using (true);

create table public.profile_review_stats (
  profile_id     uuid    primary key references public.profiles on delete cascade,
  rating_count   int     not null default 0 check (rating_count >= 0),
  rating_average numeric not null default 0,
  positive_count int     not null default 0 check (positive_count >= 0)
);

alter table public.profile_review_stats enable row level security;
grant select on public.profile_review_stats to anon, authenticated;
create policy "everybody reads" on public.profile_review_stats for select to anon, authenticated using (true);
