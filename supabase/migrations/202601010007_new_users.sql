-- A free username made from a person's name; null when the name has nothing usable.
create function private.free_username(p_name text) returns text
language plpgsql volatile
set search_path = ''
as $$
declare
  v_base text := btrim(left(btrim(regexp_replace(private.norm(p_name), '[^a-z0-9]+', '_', 'g'), '_'), 20), '_');
  v_username text := v_base;
begin
  if coalesce(v_base, '') = '' then
    return null;
  end if;
  for v_attempt in 1..20 loop
    if char_length(v_username) >= 3
      and not exists (select from public.profiles where username = v_username)
    then
      return v_username;
    end if;
    v_username := v_base || (100 + floor(random() * 9900))::int;
  end loop;
  return null;
end
$$;

create function private.generated_username() returns text
language sql volatile set search_path = ''
return 'u_' || substr(replace(gen_random_uuid()::text, '-', ''), 1, 10);

-- The name also gives the username, until the person has one.
create function private.name_profile(p_user_id uuid, p_name text) returns void
language plpgsql volatile
set search_path = ''
as $$
declare
  v_username text;
begin
  update public.profiles set display_name = p_name where id = p_user_id;
  loop
    v_username := private.free_username(p_name);
    exit when v_username is null;
    begin
      update public.profiles
      set username = v_username
      where id = p_user_id and username ~ '^u_[0-9a-f]{10}$' and username_changed_at is null;
      exit;
    exception when unique_violation then
      -- Somebody took it just now: look for another.
    end;
  end loop;
end
$$;

-- Nothing here may raise, or the person cannot sign up.
create function private.create_profile() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  loop
    insert into public.profiles (id, username, phone_verified_at)
    values (
      new.id,
      private.generated_username(),
      case when nullif(new.phone, '') is not null then new.phone_confirmed_at end
    )
    on conflict do nothing;
    exit when found or exists (select from public.profiles where id = new.id);
  end loop;
  return null;
end
$$;

-- Who comes from a provider has a name there. Any other name that an account begins with was typed by
-- whoever registered its address, perhaps a stranger. Nothing here may raise either.
create function private.take_provided_name() returns trigger
language plpgsql security definer
set search_path = ''
as $$
declare
  v_name text := btrim(left(coalesce(
    nullif(btrim(new.identity_data ->> 'full_name'), ''),
    btrim(new.identity_data ->> 'name')), 60));
begin
  perform private.name_profile(id, v_name) from public.profiles where id = new.user_id and display_name is null;
  return null;
end
$$;

create function private.copy_phone_verification() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  update public.profiles
  set phone_verified_at = case when nullif(new.phone, '') is not null then new.phone_confirmed_at end
  where id = new.id;
  return null;
end
$$;

create trigger create_profile after insert on auth.users
  for each row execute function private.create_profile();

create trigger take_provided_name after insert on auth.identities
  for each row
  when (new.provider not in ('email', 'phone'))
  execute function private.take_provided_name();

create trigger copy_phone_verification after update on auth.users
  for each row
  when (old.phone is distinct from new.phone
        or old.phone_confirmed_at is distinct from new.phone_confirmed_at)
  execute function private.copy_phone_verification();
