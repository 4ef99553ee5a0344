-- The read rule of listings, for procedures.
create function private.can_read_listing(p_listing public.listings) returns boolean
language plpgsql stable security definer set search_path = ''
as $$
begin
  return p_listing.status in ('reserved', 'sold')
    or p_listing.seller_id = auth.uid()
    or (p_listing.status = 'active' and not private.is_suspended(p_listing.seller_id));
end
$$;

create function private.cover_path(p_listing_id uuid) returns text
language sql stable security definer set search_path = ''
as $$
  select storage_path from public.listing_photos where listing_id = p_listing_id order by sort_order limit 1;
$$;

-- Reviews as the app lists them, in the order of the ids.
create function private.review_rows(p_ids uuid[]) returns table (
  review_id uuid, sale_id uuid, rating int, body text,
  created_at timestamptz, updated_at timestamptz, revealed_at timestamptz,
  reply_body text, replied_at timestamptz, reply_updated_at timestamptz,
  followup_body text, followup_at timestamptz, followup_updated_at timestamptz,
  from_buyer boolean, reviewee_id uuid,
  reviewer_id uuid, reviewer_username text, reviewer_display_name text, reviewer_avatar_url text,
  listing_id uuid, listing_title text, listing_photo_path text,
  photos jsonb, tags jsonb, source text
)
language sql stable security definer set search_path = ''
as $$
  select
    r.id, r.sale_id, r.rating, r.body,
    r.created_at, r.updated_at, r.revealed_at,
    r.reply_body, r.replied_at, r.reply_updated_at,
    r.followup_body, r.followup_at, r.followup_updated_at,
    s.buyer_id = r.reviewer_id, r.reviewee_id,
    r.reviewer_id, reviewer.username, reviewer.display_name, reviewer.avatar_url,
    r.listing_id,
    case when private.can_read_listing(l) then s.title else '' end,
    case when private.can_read_listing(l) then s.cover_path end,
    coalesce((
      select jsonb_agg(jsonb_build_object(
        'id', p.id, 'storage_path', p.storage_path, 'width', p.width, 'height', p.height) order by p.sort_order)
      from public.listing_review_photos p where p.review_id = r.id
    ), '[]'),
    coalesce((
      select jsonb_agg(jsonb_build_object(
        'id', t.id, 'slug', t.slug, 'name_es', t.name_es, 'name_en', t.name_en,
        'sentiment', t.sentiment) order by t.sort_order, t.id)
      from public.listing_review_tags rt join public.review_tags t on t.id = rt.tag_id where rt.review_id = r.id
    ), '[]'),
    r.source
  from unnest(p_ids) with ordinality wanted (id, position)
  join public.listing_reviews r on r.id = wanted.id
  join public.listing_sales s on s.id = r.sale_id
  join public.listings l on l.id = r.listing_id
  join public.profiles reviewer on reviewer.id = r.reviewer_id
  order by wanted.position;
$$;

create function public.get_profile_reviews(
  p_profile_id uuid, p_filter text default 'all', p_tag_id int default null,
  p_limit int default 20, p_offset int default 0
) returns table (
  review_id uuid, sale_id uuid, rating int, body text,
  created_at timestamptz, updated_at timestamptz, revealed_at timestamptz,
  reply_body text, replied_at timestamptz, reply_updated_at timestamptz,
  followup_body text, followup_at timestamptz, followup_updated_at timestamptz,
  from_buyer boolean, reviewee_id uuid,
  reviewer_id uuid, reviewer_username text, reviewer_display_name text, reviewer_avatar_url text,
  listing_id uuid, listing_title text, listing_photo_path text,
  photos jsonb, tags jsonb, source text
)
language plpgsql stable security definer set search_path = ''
as $$
#variable_conflict use_column
begin
  return query select * from private.review_rows(array(
    select r.id
    from public.listing_reviews r
    join public.listing_sales s on s.id = r.sale_id
    where r.reviewee_id = p_profile_id and r.revealed_at is not null
      and case p_filter
        when 'photos' then exists (select from public.listing_review_photos p where p.review_id = r.id)
        when 'positive' then r.rating >= 4
        when 'negative' then r.rating <= 3
        when 'text' then r.body is not null
        when 'from_buyers' then s.buyer_id = r.reviewer_id
        when 'from_sellers' then s.seller_id = r.reviewer_id
        else true
      end
      and (p_tag_id is null or exists (
        select from public.listing_review_tags t where t.review_id = r.id and t.tag_id = p_tag_id))
    order by r.created_at desc, r.id desc
    limit least(greatest(coalesce(p_limit, 20), 1), 100)
    offset greatest(coalesce(p_offset, 0), 0)
  ));
end
$$;
grant execute on function public.get_profile_reviews to anon, authenticated;

create function public.get_profile_review_facets(p_profile_id uuid) returns jsonb
language plpgsql stable security definer set search_path = ''
as $$
begin
  return (
    with received as (
      select r.id, r.rating, r.body, s.buyer_id = r.reviewer_id as from_buyer,
        exists (select from public.listing_review_photos p where p.review_id = r.id) as has_photos
      from public.listing_reviews r
      join public.listing_sales s on s.id = r.sale_id
      where r.reviewee_id = p_profile_id and r.revealed_at is not null
    ), tagged as (
      select t.id, t.name_es, t.name_en, t.sort_order, count(*) as uses
      from received
      join public.listing_review_tags rt on rt.review_id = received.id
      join public.review_tags t on t.id = rt.tag_id
      group by t.id
    )
    select jsonb_build_object(
      'total', count(*),
      'positive', count(*) filter (where rating >= 4),
      'negative', count(*) filter (where rating <= 3),
      'with_photos', count(*) filter (where has_photos),
      'with_text', count(*) filter (where body is not null),
      'from_buyers', count(*) filter (where from_buyer),
      'from_sellers', count(*) filter (where not from_buyer),
      'average', coalesce(round(avg(rating), 2), 0),
      'stars', jsonb_build_object(
        '1', count(*) filter (where rating = 1),
        '2', count(*) filter (where rating = 2),
        '3', count(*) filter (where rating = 3),
        '4', count(*) filter (where rating = 4),
        '5', count(*) filter (where rating = 5)
      ),
      'tags', coalesce((
        select jsonb_agg(jsonb_build_object('id', id, 'name_es', name_es, 'name_en', name_en, 'count', uses)
          order by uses desc, sort_order, id)
        from tagged
      ), '[]')
    )
    from received
  );
end
$$;
grant execute on function public.get_profile_review_facets to anon, authenticated;

create function public.get_sale_review_detail(p_sale_id uuid) returns jsonb
language plpgsql stable security definer set search_path = ''
as $$
declare
  v_sale public.listing_sales;
  v_review_ids uuid[];
begin
  select * into v_sale from public.listing_sales where id = p_sale_id;
  v_review_ids := array(
    select id from public.listing_reviews
    where sale_id = p_sale_id and (revealed_at is not null or reviewer_id = auth.uid())
    order by created_at, id
  );
  if v_sale.id is null
    or (v_review_ids = '{}' and auth.uid() is distinct from v_sale.buyer_id
        and auth.uid() is distinct from v_sale.seller_id) then
    return null;
  end if;
  return jsonb_build_object(
    'sale_id', v_sale.id,
    'buyer_id', v_sale.buyer_id,
    'seller_id', v_sale.seller_id,
    'sold_at', v_sale.sold_at,
    'listing', (
      select jsonb_build_object('id', l.id, 'title', v_sale.title, 'photo_path', v_sale.cover_path)
      from public.listings l
      where l.id = v_sale.listing_id and private.can_read_listing(l)
    ),
    'reviews', coalesce((
      select jsonb_agg(to_jsonb(r) order by r.created_at, r.review_id) from private.review_rows(v_review_ids) r
    ), '[]')
  );
end
$$;
grant execute on function public.get_sale_review_detail to anon, authenticated;
