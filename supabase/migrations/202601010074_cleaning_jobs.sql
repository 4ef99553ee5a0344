-- Rows that the sell form started and nobody saved.
create function private.drop_empty_drafts() returns void
language sql volatile security definer
set search_path = ''
as $$
  select private.wait_for_account_deletion();
  delete from public.listings
  where status = 'draft'
    and title is null
    and draft_data is null
    and created_at < clock_timestamp() - interval '24 hours'
    and not exists (select from public.listing_photos where listing_id = listings.id);
$$;

-- A while after its deletion a listing lets go of its photos, whose files the sweep then takes, and of
-- its places. One that was never published goes altogether. An open report keeps its evidence.
create function private.clear_deleted_listings() returns void
language plpgsql volatile security definer
set search_path = ''
as $$
declare
  v_ids uuid[] := array(
    select id
    from public.listings
    where deleted_at < now() - make_interval(days => private.setting('deleted_listing_days'))
      and (lat is not null or draft_data is not null or not was_published)  -- else it was cleared before
      and not exists (
        select from public.reports where target_type = 'listing' and target_id = listings.id and status = 'open'
      )
  );
begin
  delete from public.listings where id = any (v_ids) and not was_published;
  delete from public.listing_meetup_places where listing_id = any (v_ids);
  -- The cards of a sale, or of a hand-off that can still become one, show the cover.
  delete from public.listing_photos as photo
  where listing_id = any (v_ids)
    and not (sort_order = 0 and exists (
      select from public.listing_handoffs
      where listing_id = photo.listing_id and status in ('awaiting_buyer', 'completed')
    ));
  update public.listings set draft_data = null, lat = null, lng = null where id = any (v_ids);
end
$$;

create function private.prune() returns void
language sql volatile security definer
set search_path = ''
as $$
  select private.wait_for_account_deletion();
  select private.clear_deleted_listings();
  -- Impressions are by far the most, and only the views steer the feeds.
  delete from private.recommendation_events
  where event_type = 'impression' and seen_at < now() - interval '7 days'
    or event_type = 'detail_view' and seen_at < now() - interval '180 days';
  delete from private.image_searches where created_at < now() - interval '7 days';
  delete from private.usage_log where at < now() - interval '2 days';
  delete from private.push_outbox where created_at < now() - interval '1 day';
  delete from private.push_tickets where sent_at < now() - interval '1 day';
  delete from private.signed_uploads where signed_at < now() - interval '1 day';  -- the address ends in hours
  delete from private.presence_clients where online_until < now() - interval '1 day';
  delete from private.feed_runs where started_at < now() - interval '2 days';
  delete from private.discarded_media where discarded_at < now() - interval '30 days';
  -- Nearly all of the account log, in which each deletion has to look for the person.
  delete from auth.audit_log_entries where payload ->> 'action' in ('token_refreshed', 'token_revoked');
$$;
