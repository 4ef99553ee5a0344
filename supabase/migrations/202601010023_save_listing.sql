-- What a published listing must have; drafts may lack or mix up anything.
create function private.is_complete_listing(p_listing public.listings) returns boolean
language plpgsql stable
set search_path = ''
as $$
declare
  v_places int := (select count(*) from public.listing_meetup_places where listing_id = p_listing.id);
  v_photos int := (select count(*) from public.listing_photos where listing_id = p_listing.id);
begin
  return (
    char_length(p_listing.title) <= 80
    and private.is_visible(p_listing.title)
    and char_length(p_listing.description) <= 2000
    and p_listing.price_mxn is not null
    and (p_listing.original_price_mxn is null or p_listing.original_price_mxn > p_listing.price_mxn)
    and p_listing.condition is not null
    and p_listing.city_id is not null
    and (p_listing.offers_in_person or p_listing.offers_shipping)
    and (v_places > 0 or not p_listing.offers_in_person)
    and v_photos > 0
    and char_length(coalesce(p_listing.brand_other, '')) <= 40
    and exists (
      select
      from public.subcategories
      where id = p_listing.subcategory_id
        and category_id = p_listing.category_id
        and (is_selectable or p_listing.item_type_id is not null)
    )
    and (p_listing.item_type_id is null or exists (
      select
      from public.item_types
      where id = p_listing.item_type_id and subcategory_id = p_listing.subcategory_id
    ))
    and (p_listing.brand_id is null or exists (
      select
      from public.brands
      where id = p_listing.brand_id and subcategory_id = p_listing.subcategory_id
    ))
  ) is true;
end
$$;

-- Three lines: the title, also as others type it; what else tells of this very thing; names that it
-- shares with other kinds of things, such as "Refrigeradores y estufas". "Fridges & stoves" tells of it all the
-- same: in English, listings have no words of their own. But "fits in a car" makes no car of a sofa.
create function private.listing_search_text(p_listing public.listings) returns text
language sql stable set search_path = ''
begin atomic
  select concat_ws(E'\n',
    private.findable_words(concat_ws(' ', p_listing.title, private.other_spellings(private.norm(p_listing.title)))),
    concat(description, private.findable_words(own_names)),
    concat(shared_names, ' ' || private.named_things(concat(description, shared_names)) || ' '))
  from (
    select
      string_agg(name, ' ') filter (where not is_shared) as own_names,
      private.search_words(string_agg(name, ' ') filter (where is_shared)) as shared_names
    from (
      select name_es, name_en from public.categories where id = p_listing.category_id
      union all
      select name_es, name_en from public.subcategories where id = p_listing.subcategory_id
      union all
      select name_es, name_en from public.item_types where id = p_listing.item_type_id
    ) as kinds, unnest(array[name_es, name_en]) as name, regexp_like(name, ',| y ') as is_shared
  ) as names,
  private.search_words(concat_ws(' ',
    p_listing.description,
    p_listing.brand_other,
    (select name_es from public.brands where id = p_listing.brand_id))) as description;
end;

create function private.replace_meetup_places(p_listing_id uuid, p_places jsonb, p_is_draft boolean) returns void
language plpgsql volatile
set search_path = ''
as $$
begin
  delete from public.listing_meetup_places where listing_id = p_listing_id;
  insert into public.listing_meetup_places (listing_id, provider, place_id, name, address, lat, lng, sort_order)
  select
    p_listing_id,
    provider,
    place_id,
    case when p_is_draft then left(name, 160) else name end,
    case when p_is_draft then left(address, 300) else address end,
    private.round_degrees(lat),
    private.round_degrees(lng),
    row_number() over (order by sort_order) - 1
  from jsonb_to_recordset(p_places) as place (
    provider text, place_id text, name text, address text, lat float8, lng float8, sort_order int
  )
  where name <> '' or not p_is_draft;
end
$$;

-- Answers the paths that the listing no longer uses.
create function private.replace_listing_photos(p_listing_id uuid, p_folder text, p_photos jsonb) returns text[]
language plpgsql volatile
set search_path = ''
as $$
declare
  v_former text[];
begin
  if exists (
    select
    from jsonb_to_recordset(p_photos) as photo (storage_path text)
    where private.is_photo_path(storage_path, p_folder) is not true
  ) then
    raise exception 'invalid_input';
  end if;

  with former as (
    delete from public.listing_photos where listing_id = p_listing_id returning storage_path
  )
  select coalesce(array_agg(storage_path), '{}')
  into v_former
  from former
  where storage_path not in (select photo ->> 'storage_path' from jsonb_array_elements(p_photos) as photo);

  insert into public.listing_photos (listing_id, storage_path, sort_order, width, height)
  select p_listing_id, storage_path, row_number() over (order by sort_order) - 1,
    private.pixels_or_null(width), private.pixels_or_null(height)
  from jsonb_to_recordset(p_photos) as photo (storage_path text, sort_order int, width int, height int);
  return v_former;
end
$$;

-- p_save_id tells the app, when it got no answer, whether this very save arrived.
create function public.save_listing(
  p_listing_id uuid,
  p_input jsonb,
  p_places jsonb,
  p_photos jsonb,
  p_activate boolean,
  p_save_id uuid default null
) returns text[]
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_now timestamptz := clock_timestamp();
  v_user_id uuid := private.require_caller();
  v_old public.listings;
  v_new public.listings;
  v_publishes boolean;
  v_is_draft boolean;
  v_former_paths text[];
begin
  select * into v_old from public.listings where id = p_listing_id for update;
  if v_old.seller_id is distinct from v_user_id then
    raise exception 'not_allowed';
  end if;
  if v_old.status = 'deleted' then
    raise exception 'wrong_state';
  end if;
  if v_old.last_save_id = p_save_id then
    return '{}';
  end if;
  -- Another device has posted it meanwhile: these values were never checked.
  if v_old.status <> 'draft' and p_input ? 'draft_values' then
    raise exception 'listing_is_not_draft';
  end if;

  p_places := coalesce(nullif(p_places, 'null'), '[]');
  p_photos := coalesce(nullif(p_photos, 'null'), '[]');
  if jsonb_typeof(p_input) is distinct from 'object'
    or octet_length(p_input::text) > 65536
    or jsonb_typeof(p_places) <> 'array' or jsonb_array_length(p_places) > 3
    or jsonb_typeof(p_photos) <> 'array' or jsonb_array_length(p_photos) > 6
  then
    raise exception 'invalid_input';
  end if;

  v_publishes := v_old.status = 'draft' and coalesce(p_activate, false);
  v_is_draft := v_old.status = 'draft' and not v_publishes;
  if v_publishes then
    if private.is_suspended(v_user_id) then
      raise exception 'user_suspended';
    end if;
    perform private.use_quota(v_user_id, 'publication', private.setting('publications'),
      private.setting('publication_seconds'), 'rate_limit_listings');
  end if;

  begin
    perform private.replace_meetup_places(p_listing_id, p_places, v_is_draft);
    v_former_paths := private.replace_listing_photos(
      p_listing_id, 'listing/' || v_user_id || '/' || p_listing_id || '/', p_photos);

    -- Only the form's columns are written below, whatever else the input names.
    v_new := jsonb_populate_record(v_old, p_input - 'id');
    v_new.title := btrim(private.without_turns(v_new.title), E' \t\r\n');
    v_new.description := coalesce(v_new.description, '');
    v_new.offers_in_person := coalesce(v_new.offers_in_person, false);
    v_new.offers_shipping := coalesce(v_new.offers_shipping, false);
    v_new.brand_other := case when v_new.brand_id is null then nullif(btrim(v_new.brand_other), '') end;
    if not v_is_draft and not private.is_complete_listing(v_new) then
      raise exception 'invalid_input';
    end if;

    select lat, lng
    into v_new.lat, v_new.lng
    from (
      select lat, lng, sort_order from public.listing_meetup_places where listing_id = p_listing_id
      union all
      select lat, lng, 100 from public.cities where id = v_new.city_id
    ) as positions
    order by sort_order
    limit 1;

    update public.listings
    set title = v_new.title,
        description = v_new.description,
        price_mxn = v_new.price_mxn,
        original_price_mxn = v_new.original_price_mxn,
        category_id = v_new.category_id,
        subcategory_id = v_new.subcategory_id,
        item_type_id = v_new.item_type_id,
        brand_id = v_new.brand_id,
        brand_other = v_new.brand_other,
        condition = v_new.condition,
        offers_in_person = v_new.offers_in_person,
        offers_shipping = v_new.offers_shipping,
        city_id = v_new.city_id,
        -- The form's own copy belongs to drafts: everybody reads the row of a published listing.
        draft_data = case
          when v_is_draft and p_input ? 'draft_values'
          then jsonb_build_object('draft_values', p_input -> 'draft_values')
        end,
        lat = v_new.lat,
        lng = v_new.lng,
        search_text = private.listing_search_text(v_new),
        last_save_id = p_save_id,
        status = case when v_publishes then 'active' else status end,
        created_at = case when v_publishes then v_now else created_at end
    where id = p_listing_id;
  exception
    -- Values that their columns don't take: a price in words, an unknown city, a photo named twice.
    when data_exception or integrity_constraint_violation then
      raise exception 'invalid_input';
  end;

  if v_publishes then
    perform private.announce(p_listing_id, 'listing_published');
  elsif v_old.status = 'active' and v_new.price_mxn <> v_old.price_mxn then
    perform private.announce(p_listing_id, 'price_drop', v_old.price_mxn);
  end if;
  return v_former_paths;
end
$$;
grant execute on function public.save_listing(uuid, jsonb, jsonb, jsonb, boolean, uuid) to authenticated;

-- Takes back the row of a listing that was never saved: a saved draft stays, whatever its form gives up later.
create function public.delete_unpublished_listing(p_listing_id uuid) returns void
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_user_id uuid := private.require_caller();
begin
  delete from public.listings
  where id = p_listing_id and seller_id = v_user_id and status = 'draft' and last_save_id is null;
end
$$;
grant execute on function public.delete_unpublished_listing(uuid) to authenticated;

create function public.bump_listing(p_listing_id uuid) returns void
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_user_id uuid := private.require_caller();
  v_now timestamptz;
  v_listing public.listings;
begin
  select * into v_listing from public.listings where id = p_listing_id for update;
  v_now := clock_timestamp();
  if v_listing.seller_id is distinct from v_user_id then
    raise exception 'not_allowed';
  end if;
  if v_listing.status <> 'active' then
    raise exception 'wrong_state';
  end if;
  if private.is_suspended(v_user_id) then
    raise exception 'user_suspended';
  end if;
  if v_listing.bumped_at > v_now - interval '1 day' then
    raise exception 'bump_too_soon';
  end if;
  perform private.use_quota(v_user_id, 'bump', private.setting('bumps_a_day'), 86400, 'rate_limit_bumps_day');
  update public.listings set bumped_at = v_now where id = p_listing_id;
end
$$;
grant execute on function public.bump_listing(uuid) to authenticated;
