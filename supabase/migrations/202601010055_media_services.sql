-- The svc_ procedures serve the server functions, which call them with the service key.
-- Buckets go by their names in storage: 'listing-photos' and 'chat-images'.

create function private.is_media_named(p_bucket text, p_path text) returns boolean
language plpgsql stable security definer set search_path = ''
as $$
begin
  case p_bucket
    when 'listing-photos' then
      return exists (select from public.listing_photos where storage_path = p_path)
        or exists (select from public.listing_review_photos where storage_path = p_path)
        or exists (select from public.profiles where avatar_url = p_path)
        or exists (select from public.profiles where background_image_path = p_path);
    when 'chat-images' then
      return exists (select from public.messages where image_storage_path = p_path);
  end case;
end
$$;

-- Of these files, those that no row names and that may be deleted.
create function public.svc_unreferenced_media(p_bucket text, p_paths text[]) returns text[]
language plpgsql stable security definer set search_path = ''
as $$
begin
  return array(select path from unnest(p_paths) path where not private.is_media_named(p_bucket, path));
end
$$;

-- Every file that goes when this person deletes the account.
create function public.svc_account_media(p_user_id uuid) returns table (bucket text, path text)
language plpgsql stable security definer set search_path = ''
as $$
begin
  return query
  select 'listing-photos', p.storage_path
  from public.listing_photos p join public.listings l on l.id = p.listing_id where l.seller_id = p_user_id
  union all
  select 'listing-photos', p.storage_path
  from public.listing_review_photos p join public.listing_reviews r on r.id = p.review_id where r.reviewer_id = p_user_id
  union all
  select 'listing-photos', image
  from public.profiles p, unnest(array[p.avatar_url, p.background_image_path]) image
  where p.id = p_user_id and image is not null
  union all
  select 'chat-images', m.image_storage_path
  from public.messages m where m.sender_id = p_user_id and m.image_storage_path is not null;
end
$$;

grant execute on function public.svc_unreferenced_media, public.svc_account_media to service_role;
