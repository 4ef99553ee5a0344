create function public.get_public_profile_summary(p_profile_id uuid)
returns table (
  response_responded_count int,
  response_median_seconds  float8,
  phone_verified_at        timestamptz
)
language plpgsql stable security definer
set search_path = ''
as $$
#variable_conflict use_column
begin
  return query
    select coalesce(responded_count, 0), median_response_seconds, phone_verified_at
    from public.profiles
    left join public.profile_response_stats on profile_id = id
    where id = p_profile_id;
end
$$;

create function public.get_public_profile_activity(
  p_profile_id uuid,
  p_limit      int default 20,
  p_offset     int default 0
)
returns table (
  event_key             text,
  event_type            text,
  occurred_at           timestamptz,
  listing_id            uuid,
  listing_title         text,
  photo_path            text,
  rating                int,
  review_body           text,
  reviewer_display_name text,
  reviewer_username     text
)
language plpgsql stable security definer
set search_path = ''
as $$
#variable_conflict use_column
declare
  v_limit int := least(greatest(coalesce(p_limit, 20), 1), 100);
  v_offset int := greatest(coalesce(p_offset, 0), 0);
begin
  return query
    with events as (
      select 'listed' as type, id, created_at as at, id as listing_id, null::uuid as review_id
      from public.listings
      where seller_id = p_profile_id
        and (status = 'sold' or status = 'active' and not private.is_suspended(p_profile_id))
      union all
      select 'sold', id, sold_at, listing_id, null
      from public.listing_sales
      where seller_id = p_profile_id
      union all
      select 'review', id, revealed_at, listing_id, id
      from public.listing_reviews
      where reviewee_id = p_profile_id and revealed_at is not null and source = 'member'
    ),
    page as (
      select type || ':' || id as key, type, at, listing_id, review_id
      from events
      order by at desc, key
      limit v_limit
      offset v_offset
    )
    select
      page.key,
      page.type,
      page.at,
      listing.id,
      coalesce(sale.title, listing.title),
      case when sale.id is null then private.cover_path(listing.id) else sale.cover_path end,
      review.rating,
      review.body,
      reviewer.display_name,
      reviewer.username
    from page
    left join public.listings as listing on listing.id = page.listing_id and private.can_read_listing(listing)
    left join public.listing_sales as sale on sale.listing_id = listing.id
    left join public.listing_reviews as review on review.id = page.review_id
    left join public.profiles as reviewer on reviewer.id = review.reviewer_id
    order by page.at desc, page.key;
end
$$;

grant execute on function
  public.get_public_profile_summary(uuid),
  public.get_public_profile_activity(uuid, int, int)
  to anon, authenticated;
