create table public.privacy_preferences (
  user_id             uuid    primary key references public.profiles on delete cascade,
  follow_lists_public boolean not null default true
);

create table public.push_preferences (
  user_id    uuid    primary key references public.profiles on delete cascade,
  messages   boolean not null default true,
  offers     boolean not null default true,
  reviews    boolean not null default true,
  follows    boolean not null default true,
  wishlist   boolean not null default true,
  engagement boolean not null default true
);

create table public.guidance_dismissals (
  user_id   uuid   primary key references public.profiles on delete cascade,
  dismissed text[] not null default '{}'
            check (cardinality(dismissed) <= 50 and octet_length(array_to_string(dismissed, ',')) <= 4096)
);

alter table public.privacy_preferences enable row level security;
alter table public.push_preferences    enable row level security;
alter table public.guidance_dismissals enable row level security;

grant select, insert, update on public.privacy_preferences, public.push_preferences, public.guidance_dismissals
  to authenticated;

create policy "owner" on public.privacy_preferences to authenticated using (user_id = (select auth.uid()));
create policy "owner" on public.push_preferences    to authenticated using (user_id = (select auth.uid()));
create policy "owner" on public.guidance_dismissals to authenticated using (user_id = (select auth.uid()));
