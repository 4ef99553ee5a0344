-- Counts one call of a server function. False: the allowance is used up, answer 429.
create function public.svc_use_quota(p_user_id uuid, p_kind text) returns boolean
language plpgsql security definer set search_path = ''
as $$
declare
  v_max int;
begin
  case p_kind
    when 'upload' then v_max := private.setting('uploads_an_hour');
    when 'image_search' then v_max := private.setting('image_searches_an_hour');
    when 'ai' then v_max := private.setting('ai_calls_an_hour');
    when 'places' then v_max := private.setting('place_calls_an_hour');
  end case;
  perform private.use_quota(p_user_id, p_kind, v_max, 3600, 'rate_limited');
  return true;
exception
  when raise_exception then
    return false;
end
$$;

create function public.svc_create_image_search(
  p_user_id uuid, p_words text[], p_category_id int, p_subcategory_id int, p_item_type_id int
) returns text
language sql security definer set search_path = ''
as $$
  insert into private.image_searches (user_id, words, category_id, subcategory_id, item_type_id)
  values (p_user_id, p_words, p_category_id, p_subcategory_id, p_item_type_id)
  returning id::text;
$$;

grant execute on function public.svc_use_quota, public.svc_create_image_search to service_role;
