create function public.export_account_data() returns jsonb
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_user_id uuid := private.require_caller();
begin
  perform private.use_quota(v_user_id, 'export', private.setting('exports_a_day'), 86400, 'rate_limited');
  return jsonb_build_object(
    'exported_at', clock_timestamp(),
    'profile', (
      select to_jsonb(profile) || jsonb_build_object(
        'city', (select to_jsonb(city) from public.cities as city where city.id = profile.city_id),
        'interests', (
          select coalesce(jsonb_agg(slug order by profile_interests.sort_order), '[]')
          from public.profile_interests
          join public.interest_topics on interest_topics.id = topic_id
          where profile_id = v_user_id
        ))
      from public.profiles as profile
      where id = v_user_id
    ),
    'listings', (
      select coalesce(jsonb_agg(
        to_jsonb(listing) - 'search_text' - 'sort_at' - 'last_save_id' || jsonb_build_object(
          'photos', (
            select coalesce(jsonb_agg(to_jsonb(photo) - 'listing_id' order by sort_order), '[]')
            from public.listing_photos as photo
            where listing_id = listing.id
          ),
          'meetup_places', (
            select coalesce(jsonb_agg(to_jsonb(place) - 'listing_id' order by sort_order), '[]')
            from public.listing_meetup_places as place
            where listing_id = listing.id
          ))
        order by created_at), '[]')
      from public.listings as listing
      where seller_id = v_user_id
    ),
    'messages', (
      select coalesce(jsonb_agg(to_jsonb(message) order by created_at), '[]')
      from public.messages as message
      where sender_id = v_user_id
    ),
    'offers', (
      select coalesce(jsonb_agg(to_jsonb(offer) order by created_at), '[]')
      from public.listing_offers as offer
      where v_user_id in (buyer_id, seller_id)
    ),
    'reviews', (
      select coalesce(jsonb_agg(
        to_jsonb(review) || jsonb_build_object(
          'tags', (
            select coalesce(jsonb_agg(slug order by sort_order), '[]')
            from public.listing_review_tags
            join public.review_tags on review_tags.id = tag_id
            where review_id = review.id
          ),
          'photos', (
            select coalesce(jsonb_agg(to_jsonb(photo) - 'review_id' order by sort_order), '[]')
            from public.listing_review_photos as photo
            where review_id = review.id
          ))
        order by created_at), '[]')
      from public.listing_reviews as review
      where reviewer_id = v_user_id or reviewee_id = v_user_id and revealed_at is not null
    ),
    'activity', jsonb_build_object(
      'favorites', (
        select coalesce(jsonb_agg(to_jsonb(favorite) - 'user_id' order by created_at), '[]')
        from public.listing_favorites as favorite
        where user_id = v_user_id
      ),
      'history', (
        select coalesce(jsonb_agg(to_jsonb(view) - 'user_id' order by viewed_at), '[]')
        from public.listing_view_history as view
        where user_id = v_user_id
      ),
      'saved_searches', (
        select coalesce(jsonb_agg(to_jsonb(search) - 'user_id' order by created_at), '[]')
        from public.saved_searches as search
        where user_id = v_user_id
      ),
      'follows', (
        select coalesce(jsonb_agg(to_jsonb(follow) order by created_at), '[]')
        from public.user_follows as follow
        where v_user_id in (follower_id, following_id)
      ),
      'sales', (
        select coalesce(jsonb_agg(to_jsonb(sale) order by sold_at), '[]')
        from public.listing_sales as sale
        where v_user_id in (buyer_id, seller_id)
      ),
      'reports', (
        select coalesce(jsonb_agg(
          jsonb_build_object(
            'target_type', target_type, 'target_id', target_id, 'reason', reason,
            'details', details, 'created_at', created_at)
          order by created_at), '[]')
        from public.reports
        where reporter_id = v_user_id
      )));
end
$$;
grant execute on function public.export_account_data() to authenticated;
