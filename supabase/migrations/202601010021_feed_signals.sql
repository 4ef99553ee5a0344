create table private.not_interested (
  user_id    uuid references public.profiles on delete cascade,
  listing_id uuid references public.listings on delete cascade,
  created_at timestamptz not null default clock_timestamp(),
  primary key (user_id, listing_id)
);
create index on private.not_interested (listing_id);

create table private.recommendation_events (
  user_id    uuid references public.profiles on delete cascade,
  listing_id uuid references public.listings on delete cascade,
  event_type text check (event_type in ('impression', 'detail_view')),
  source     text        not null,
  seen_at    timestamptz not null,
  primary key (user_id, listing_id, event_type)
);
create index on private.recommendation_events (listing_id);
create index on private.recommendation_events (event_type, seen_at);

create table private.image_searches (
  id             uuid   primary key default gen_random_uuid(),
  user_id        uuid   not null references public.profiles on delete cascade,
  words          text[] not null,
  category_id    int,
  subcategory_id int,
  item_type_id   int,
  created_at     timestamptz not null default clock_timestamp()
);
create index on private.image_searches (user_id);
create index on private.image_searches (created_at);

create function public.mark_listing_not_interested(p_listing_id uuid) returns void
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_user_id uuid := private.require_caller();
begin
  insert into private.not_interested (user_id, listing_id)
  select v_user_id, id
  from public.listings
  where id = p_listing_id
  on conflict do nothing;
end
$$;

create function public.undo_listing_not_interested(p_listing_id uuid) returns void
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_user_id uuid := private.require_caller();
begin
  delete from private.not_interested where user_id = v_user_id and listing_id = p_listing_id;
end
$$;

grant execute on function
  public.mark_listing_not_interested(uuid),
  public.undo_listing_not_interested(uuid)
  to authenticated;
