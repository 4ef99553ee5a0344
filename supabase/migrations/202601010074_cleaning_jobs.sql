-- Rows that the sell form started and nobody saved.
create function private.drop_empty_drafts() returns void
language sql volatile security definer
set search_path = ''
as $$
  delete from public.listings
  where status = 'draft'
    and title is null
    and draft_data is null
    and created_at < clock_timestamp() - interval '24 hours'
    and not exists (select from public.listing_photos where listing_id = listings.id);
$$;

create function private.prune() returns void
language sql volatile security definer
set search_path = ''
as $$
  delete from private.recommendation_events where seen_at < clock_timestamp() - interval '180 days';
  delete from private.image_searches where created_at < clock_timestamp() - interval '7 days';
  delete from private.usage_log where at < clock_timestamp() - interval '2 days';
  delete from private.push_outbox where created_at < clock_timestamp() - interval '7 days';
  delete from private.presence_clients where online_until < clock_timestamp() - interval '1 day';
  delete from private.feed_runs where started_at < clock_timestamp() - interval '2 days';
  delete from private.discarded_media where discarded_at < clock_timestamp() - interval '30 days';
$$;
