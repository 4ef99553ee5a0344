create function public.get_follow_list(
  p_kind    text,
  p_limit   int  default 20,
  p_offset  int  default 0,
  p_user_id uuid default null
)
returns table (
  profile_id        uuid,
  username          text,
  display_name      text,
  avatar_url        text,
  is_followed_by_me boolean
)
language plpgsql stable security definer
set search_path = ''
as $$
#variable_conflict use_column
declare
  v_viewer_id uuid := private.require_caller();
  v_user_id uuid := coalesce(p_user_id, v_viewer_id);
begin
  if p_kind in ('followers', 'following') is not true then
    raise exception 'invalid_input';
  end if;
  if v_user_id <> v_viewer_id and exists (
    select
    from public.privacy_preferences
    where user_id = v_user_id and not follow_lists_public
  ) then
    raise exception 'follow_lists_private';
  end if;
  return query
    select id, username, display_name, avatar_url, exists (
      select
      from public.user_follows
      where follower_id = v_viewer_id and following_id = id
    )
    from (
      select follower_id as person_id, created_at as followed_at
      from public.user_follows
      where p_kind = 'followers' and following_id = v_user_id
      union all
      select following_id, created_at
      from public.user_follows
      where p_kind = 'following' and follower_id = v_user_id
    ) as follows
    join public.profiles on id = person_id
    order by followed_at desc, id
    limit least(greatest(coalesce(p_limit, 20), 1), 100)
    offset greatest(coalesce(p_offset, 0), 0);
end
$$;
grant execute on function public.get_follow_list(text, int, int, uuid) to authenticated;
