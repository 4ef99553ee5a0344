-- Every stored file that a row names. Buckets go by their names in storage.
create view private.named_media as
select 'listing-photos' as bucket, storage_path as path from public.listing_photos
union all
select 'listing-photos', storage_path from public.listing_review_photos
union all
select 'listing-photos', avatar_url from public.profiles where avatar_url is not null
union all
select 'listing-photos', background_image_path from public.profiles where background_image_path is not null
union all
select 'chat-images', image_storage_path from public.messages where image_storage_path is not null;

-- The svc_ procedures serve the server functions, which call them with the service key.

-- Of these files, those that may be deleted because no row names them.
create function public.svc_unreferenced_media(p_bucket text, p_paths text[]) returns text[]
language plpgsql stable security definer set search_path = ''
as $$
begin
  if p_bucket is null or p_bucket not in ('listing-photos', 'chat-images') then
    raise exception 'invalid_input';
  end if;
  return array(
    select wanted from unnest(p_paths) wanted
    where not exists (select from private.named_media where bucket = p_bucket and path = wanted)
  );
end
$$;

-- Every file that goes when this person deletes the account.
create function public.svc_account_media(p_user_id uuid) returns table (bucket text, path text)
language plpgsql stable security definer set search_path = ''
as $$
begin
  return query
  select 'listing-photos', p.storage_path
  from public.listing_photos p
  join public.listings l on l.id = p.listing_id
  where l.seller_id = p_user_id
  union all
  select 'listing-photos', p.storage_path
  from public.listing_review_photos p
  join public.listing_reviews r on r.id = p.review_id
  where r.reviewer_id = p_user_id
  union all
  select 'listing-photos', image
  from public.profiles p, unnest(array[p.avatar_url, p.background_image_path]) image
  where p.id = p_user_id and image is not null
  union all
  select 'chat-images', m.image_storage_path
  from public.messages m
  where m.sender_id = p_user_id and m.image_storage_path is not null;
end
$$;

-- Files that no row names, older than an open form that could still be about to name them.
create function public.svc_stale_media(p_limit int) returns table (bucket text, path text)
language plpgsql stable security definer set search_path = ''
as $$
begin
  return query
  select o.bucket_id, o.name
  from storage.objects o
  where o.created_at < now() - interval '48 hours'
    and o.bucket_id in ('listing-photos', 'chat-images')
    and not exists (select from private.named_media m where m.bucket = o.bucket_id and m.path = o.name)
  limit least(greatest(coalesce(p_limit, 100), 1), 1000);
end
$$;

grant execute on function public.svc_unreferenced_media, public.svc_account_media, public.svc_stale_media
  to service_role;
