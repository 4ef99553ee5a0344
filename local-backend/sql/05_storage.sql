-- The hosted list of stored files; the files themselves lie in the data folder.
create schema storage;
create table storage.objects (
  id         uuid primary key default gen_random_uuid(),
  bucket_id  text not null,
  name       text not null,
  metadata   jsonb not null default '{}',
  created_at timestamptz not null default now(),
  unique (bucket_id, name)
);
