create function private.person_name(p_user_id uuid) returns text
language sql stable security definer set search_path = ''
as $$
  select coalesce(nullif(btrim(display_name), ''), username) from public.profiles where id = p_user_id;
$$;

-- The only writer of notifications.
create function private.notify(
  p_user_id uuid, p_type text, p_actor_id uuid, p_listing_id uuid,
  p_conversation_id uuid, p_sale_id uuid, p_params jsonb
) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_seller_id uuid;
  v_title text;
  v_params jsonb;
begin
  if p_user_id = p_actor_id then
    return;
  end if;
  select seller_id, nullif(btrim(title), '') into v_seller_id, v_title
  from public.listings where id = p_listing_id;

  if p_type in ('listing_published', 'price_drop', 'saved_search_match')
    and (private.is_blocked(p_user_id, v_seller_id) or private.is_suspended(v_seller_id)) then
    return;
  end if;

  if p_type = 'saved_search_match' then
    -- Matches of one hour share a row. A later one is news again, also to who hasn't read the first.
    update public.notifications
    set listing_id = p_listing_id,
        created_at = clock_timestamp(),
        params = params || p_params || jsonb_build_object('count', (params ->> 'count')::int + 1)
    where id in (
      select id from public.notifications
      where user_id = p_user_id and read_at is null and type = p_type
        and params -> 'savedSearchId' = p_params -> 'savedSearchId'
        and (params ->> 'firstMatchAt')::timestamptz > clock_timestamp() - interval '1 hour'
      for no key update skip locked  -- who reads all notices at this moment would deadlock with a publication
    );
    if found then
      return;
    end if;
    v_params := jsonb_build_object('count', 1, 'firstMatchAt', clock_timestamp());
  else
    v_params := jsonb_build_object('listingTitle', v_title);
    if p_type not in ('price_drop', 'favorite_milestone') then
      v_params := v_params || jsonb_build_object('actorName', private.person_name(p_actor_id));
    end if;
  end if;

  -- With empty params the app would show the stored title and body: there is always a type.
  insert into public.notifications (user_id, type, actor_id, listing_id, conversation_id, sale_id, params)
  values (
    p_user_id,
    p_type,
    case when p_type <> 'favorite_milestone' then p_actor_id end, -- who saved a listing is nobody else's business
    p_listing_id,
    p_conversation_id,
    p_sale_id,
    jsonb_strip_nulls(v_params || coalesce(p_params, '{}') || jsonb_build_object('type', p_type))
  );
end
$$;

create function private.notify_moderators(p_type text, p_params jsonb, p_except uuid[]) returns void
language sql security definer set search_path = ''
as $$
  select private.notify(user_id, p_type, null, null, null, null, p_params)
  from private.acting_moderators
  where array_position(p_except, user_id) is null;
$$;
