create table public.profiles (
  id                    uuid primary key references auth.users on delete cascade,
  username              text not null unique check (username ~ '^[a-z0-9_]{3,24}$'),
  display_name          text check (char_length(display_name) <= 60),
  bio                   text check (char_length(bio) <= 160),
  avatar_url            text check (private.is_photo_path(avatar_url, 'avatar/' || id || '/')),
  background_theme      text not null default 'default'
                        check (background_theme in ('default', 'garden', 'cobalt', 'night')),
  background_image_path text check (private.is_photo_path(background_image_path, 'cover/' || id || '/')),
  city_id               int references public.cities on delete set null,
  created_at            timestamptz not null default clock_timestamp(),
  follower_count        int not null default 0 check (follower_count >= 0),
  following_count       int not null default 0 check (following_count >= 0),
  phone_verified_at     timestamptz,
  locale                text not null default 'es-MX' check (locale in ('es-MX', 'en')),
  username_changed_at   timestamptz
);
create index on public.profiles (city_id);
create index on public.profiles (avatar_url) where avatar_url is not null;
create index on public.profiles (background_image_path) where background_image_path is not null;

alter table public.profiles enable row level security;

grant select (id, username, display_name, bio, avatar_url, background_theme, background_image_path,
              city_id, created_at, follower_count, following_count, phone_verified_at)
  on public.profiles to anon, authenticated;
grant update (username, display_name, bio, avatar_url, background_theme, background_image_path,
              city_id, locale)
  on public.profiles to authenticated;

create policy "everybody reads" on public.profiles for select to anon, authenticated using (true);
-- A change to somebody else's row fails; a narrower "using" would let it pass without effect.
create policy "owner changes" on public.profiles for update to authenticated
  using (true) with check (id = (select auth.uid()));

-- What nobody can see counts as left out, and a bio has at most one empty line in a row.
create function private.tidy_profile_texts() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  new.display_name := private.without_turns(
    case when private.is_visible(new.display_name) then new.display_name end);
  new.bio := case when private.is_visible(new.bio) then regexp_replace(new.bio, '\n\s*\n', E'\n\n', 'g') end;
  return new;
end
$$;

create trigger tidy_profile_texts before insert or update of display_name, bio on public.profiles
  for each row execute function private.tidy_profile_texts();

create function private.hold_username() returns trigger
language plpgsql security definer
set search_path = ''
as $$
declare
  v_now timestamptz := clock_timestamp();
begin
  if old.id is distinct from auth.uid() then
    raise exception 'not_allowed';
  end if;
  if old.username_changed_at > v_now - make_interval(days => private.setting('username_days')) then
    raise exception 'username_change_cooldown';
  end if;
  new.username_changed_at := v_now;
  return new;
end
$$;

create trigger hold_username before update of username on public.profiles
  for each row
  when (current_user in ('anon', 'authenticated') and new.username is distinct from old.username)
  execute function private.hold_username();
