create function public.get_my_profile_overview() returns jsonb
language plpgsql stable security definer
set search_path = ''
as $$
declare
  v_user_id uuid := private.require_caller();
begin
  return jsonb_build_object(
    'profile', (
      select jsonb_build_object(
        'username', username,
        'display_name', display_name,
        'bio', bio,
        'avatar_url', avatar_url,
        'background_theme', background_theme,
        'background_image_path', background_image_path,
        'follower_count', follower_count,
        'following_count', following_count,
        'cities', (
          select jsonb_build_object('name', name, 'state_name', state_name)
          from public.cities
          where id = city_id
        ))
      from public.profiles
      where id = v_user_id
    ),
    'activityCounts', jsonb_build_object(
      'favorites', (
        select count(*)
        from public.listing_favorites
        join public.listings on listings.id = listing_id
        where user_id = v_user_id and status in ('active', 'sold') and private.can_read_listing(listings)
      ),
      'history', (
        select count(*)
        from public.listing_view_history
        join public.listings on listings.id = listing_id
        where user_id = v_user_id and status in ('active', 'sold') and private.can_read_listing(listings)
      ),
      'purchases', (select count(*) from public.listing_sales where buyer_id = v_user_id),
      'sales', (select count(*) from public.listing_sales where seller_id = v_user_id)),
    'listings', (
      select coalesce(jsonb_agg(
        jsonb_build_object(
          'id', id,
          'title', title,
          'price_mxn', price_mxn,
          'status', status,
          'listing_photos', (
            select coalesce(jsonb_agg(
              jsonb_build_object('storage_path', storage_path, 'sort_order', sort_order)
              order by sort_order), '[]')
            from public.listing_photos
            where listing_id = listings.id
          ))
        order by created_at desc, id desc), '[]')
      from public.listings
      where seller_id = v_user_id and status in ('active', 'reserved', 'sold', 'removed')
    ),
    'reviewStats', coalesce(
      (
        select jsonb_build_object(
          'rating_count', rating_count,
          'rating_average', rating_average,
          'positive_count', positive_count)
        from public.profile_review_stats
        where profile_id = v_user_id
      ),
      jsonb_build_object('rating_count', 0, 'rating_average', 0, 'positive_count', 0)));
end
$$;
grant execute on function public.get_my_profile_overview() to authenticated;
