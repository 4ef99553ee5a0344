create function public.claim_profile_name(p_display_name text) returns void
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_user_id uuid := private.require_caller();
  v_name text := btrim(p_display_name, E' \t\r\n');
begin
  if (char_length(v_name) <= 60 and private.is_visible(v_name)) is not true then
    raise exception 'invalid_input';
  end if;
  perform private.name_profile(v_user_id, v_name);
end
$$;

create function public.get_my_username_change_status()
returns table (available_at timestamptz)
language plpgsql stable security definer
set search_path = ''
as $$
declare
  v_user_id uuid := private.require_caller();
begin
  return query
    select username_changed_at + make_interval(days => private.setting('username_days'))
    from public.profiles
    where id = v_user_id and username_changed_at is not null;
end
$$;

create function public.replace_profile_interests(p_topic_ids int[]) returns void
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_user_id uuid := private.require_caller();
begin
  if cardinality(p_topic_ids) > 5 then
    raise exception 'invalid_input';
  end if;
  perform from public.profiles where id = v_user_id for no key update;
  delete from public.profile_interests where profile_id = v_user_id;
  insert into public.profile_interests (profile_id, topic_id, sort_order)
  select v_user_id, id, min(position) - 1
  from unnest(p_topic_ids) with ordinality as chosen (id, position)
  group by id;
end
$$;

grant execute on function
  public.claim_profile_name(text),
  public.get_my_username_change_status(),
  public.replace_profile_interests(int[])
  to authenticated;
