-- Where a photo may arrive. Only when it is there can anybody tell whether an app of ours made it.
create table private.signed_uploads (
  path       text primary key,
  bucket     text not null,
  signed_at  timestamptz not null default clock_timestamp(),
  -- The stored file that was looked at. Once that is deleted, the address takes another one.
  checked_id uuid
);

create function public.svc_note_upload(p_bucket text, p_path text) returns void
language sql volatile security definer
set search_path = ''
as $$
  insert into private.signed_uploads (bucket, path) values (p_bucket, p_path);
$$;

create function public.svc_unchecked_uploads(p_limit int) returns table (id uuid, bucket text, path text, bytes int)
language sql stable security definer
set search_path = ''
as $$
  select object.id, bucket, path, (object.metadata ->> 'size')::int
  from private.signed_uploads
  join storage.objects as object on object.bucket_id = bucket and object.name = path
  where object.id is distinct from checked_id
  order by signed_at
  limit least(greatest(coalesce(p_limit, 100), 1), 1000);
$$;

create function public.svc_accept_uploads(p_ids uuid[]) returns void
language sql volatile security definer
set search_path = ''
as $$
  update private.signed_uploads
  set checked_id = object.id
  from storage.objects as object
  where object.id = any (p_ids) and object.bucket_id = bucket and object.name = path;
$$;

grant execute on function
  public.svc_note_upload(text, text),
  public.svc_unchecked_uploads(int),
  public.svc_accept_uploads(uuid[])
  to service_role;
