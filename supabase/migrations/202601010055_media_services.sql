-- Every stored file that a row names. Buckets go by their names in storage.
create view private.named_media as
select 'listing-photos' as bucket, storage_path as path from public.listing_photos
union all
select 'listing-photos', cover_path from public.listing_sales where cover_path is not null
union all
select 'listing-photos', storage_path from public.listing_review_photos
union all
select 'listing-photos', avatar_url from public.profiles where avatar_url is not null
union all
select 'listing-photos', background_image_path from public.profiles where background_image_path is not null
union all
select 'chat-images', image_storage_path from public.messages where image_storage_path is not null;

-- Files that were given up for deletion. Storage deletes them a moment later and outside any
-- transaction, so a save that was still on its way must not come to name them.
create table private.discarded_media (
  path         text primary key,
  discarded_at timestamptz not null default clock_timestamp()
);
create index on private.discarded_media (discarded_at);

-- Naming and discarding one person's files take turns. In both buckets the owner is a path's second part.
create function private.media_lock(p_path text) returns bigint
language sql immutable parallel safe set search_path = ''
return hashtextextended('media:' || split_part(p_path, '/', 2), 0);

-- The trigger's argument is the column that names the file.
create function private.check_media() returns trigger
language plpgsql security definer set search_path = ''
as $$
declare
  v_path text := to_jsonb(new) ->> tg_argv[0];
begin
  perform pg_advisory_xact_lock_shared(private.media_lock(v_path));
  if exists (select from private.discarded_media where path = v_path) then
    raise exception 'invalid_input';
  end if;
  return null;
end
$$;
create trigger check_media after insert on public.listing_photos
  for each row execute function private.check_media('storage_path');
create trigger check_media after insert on public.listing_review_photos
  for each row execute function private.check_media('storage_path');
create trigger check_media after insert on public.messages
  for each row when (new.image_storage_path is not null)
  execute function private.check_media('image_storage_path');
create trigger check_avatar after update of avatar_url on public.profiles
  for each row when (new.avatar_url is not null)
  execute function private.check_media('avatar_url');
create trigger check_cover after update of background_image_path on public.profiles
  for each row when (new.background_image_path is not null)
  execute function private.check_media('background_image_path');

-- The svc_ procedures serve the server functions, which call them with the service key.

-- Gives up those of these files that no row names, and answers them: only they may be deleted.
create function public.svc_unreferenced_media(p_bucket text, p_paths text[]) returns text[]
language plpgsql volatile security definer set search_path = ''
as $$
declare
  v_paths text[];
begin
  if p_bucket is null or p_bucket not in ('listing-photos', 'chat-images') then
    raise exception 'invalid_input';
  end if;
  perform pg_advisory_xact_lock(key)
  from (select distinct private.media_lock(path) as key from unnest(p_paths) path order by key) owners;

  v_paths := array(
    select o.name from storage.objects o
    where o.bucket_id = p_bucket and o.name = any (p_paths)
      and not exists (select from private.named_media m where m.bucket = p_bucket and m.path = o.name)
  );
  insert into private.discarded_media (path) select unnest(v_paths) on conflict do nothing;
  return v_paths;
end
$$;

-- Every file that goes when this person deletes the account. One value: of rows, the data API answers
-- only the first thousand.
create function public.svc_account_media(p_user_id uuid) returns jsonb
language plpgsql stable security definer set search_path = ''
as $$
begin
  return (
    select coalesce(jsonb_agg(file), '[]')
    from (
      select 'listing-photos' as bucket, p.storage_path as path
      from public.listing_photos p
      join public.listings l on l.id = p.listing_id
      where l.seller_id = p_user_id
      union
      select 'listing-photos', cover_path
      from public.listing_sales
      where seller_id = p_user_id and cover_path is not null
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
      where m.sender_id = p_user_id and m.image_storage_path is not null
    ) file
  );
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
