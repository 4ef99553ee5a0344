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

-- Nothing here may raise, or the person cannot sign up.
create function private.create_profile() returns trigger
language plpgsql security definer
set search_path = ''
as $$
declare
  v_name text := nullif(btrim(left(coalesce(
    nullif(btrim(new.raw_user_meta_data ->> 'full_name'), ''),
    btrim(new.raw_user_meta_data ->> 'name')), 60)), '');
  v_username text := private.free_username(v_name);
begin
  loop
    insert into public.profiles (id, username, display_name, phone_verified_at)
    values (
      new.id,
      coalesce(v_username, private.generated_username()),
      v_name,
      case when nullif(new.phone, '') is not null then new.phone_confirmed_at end
    )
    on conflict do nothing;
    exit when found or exists (select from public.profiles where id = new.id);
    v_username := null;
  end loop;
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

create trigger copy_phone_verification after update on auth.users
  for each row
  when (old.phone is distinct from new.phone
        or old.phone_confirmed_at is distinct from new.phone_confirmed_at)
  execute function private.copy_phone_verification();
