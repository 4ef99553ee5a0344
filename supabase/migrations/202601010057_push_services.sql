create function private.push_category(p_notification_type text) returns text
language sql immutable set search_path = ''
as $$
  select case
    when p_notification_type is null then 'messages'
    when p_notification_type in ('offer_received', 'offer_countered', 'offer_accepted', 'offer_rejected', 'listing_sold')
      then 'offers'
    when p_notification_type in ('review_received', 'review_replied', 'review_followup') then 'reviews'
    when p_notification_type in ('new_follower', 'listing_published') then 'follows'
    when p_notification_type in ('price_drop', 'saved_search_match') then 'wishlist'
    when p_notification_type = 'favorite_milestone' then 'engagement'
    else 'moderation'
  end;
$$;

-- Outbox rows that are due, with their recipient. A claim lapses after five minutes.
create view private.due_pushes as
select
  o.id,
  o.notification_id,
  o.message_id,
  push.category,
  push.user_id,
  -- Somebody waits for it: there is a device, and the category is not switched off.
  exists (select from public.push_tokens t where t.user_id = push.user_id)
    and coalesce((to_jsonb(p) ->> push.category)::boolean, true) as is_wanted
from private.push_outbox o
left join public.notifications n on n.id = o.notification_id
left join public.messages m on m.id = o.message_id
left join public.conversations c on c.id = m.conversation_id
cross join lateral (
  select
    private.push_category(n.type) as category,
    coalesce(n.user_id, case m.sender_id when c.buyer_id then c.seller_id else c.buyer_id end) as user_id
) push
left join public.push_preferences p on p.user_id = push.user_id
where o.attempts < 5 and (o.claimed_at is null or o.claimed_at < now() - interval '5 minutes');

create index on private.push_outbox (id) where attempts < 5;

-- data.imageUrl holds the storage path of the cover; send-push makes an address of it.
create function public.svc_claim_pushes(p_limit int) returns table (
  id bigint, tokens text[], locale text, category text, type text, kind text,
  sender_name text, body text, params jsonb, data jsonb
)
language plpgsql security definer set search_path = ''
as $$
#variable_conflict use_column
declare
  v_ids bigint[];
begin
  -- Several senders run at once; each passes over the rows that another one holds.
  delete from private.push_outbox
  where id in (
    select o.id from private.push_outbox o
    where o.id in (select d.id from private.due_pushes d where not d.is_wanted)
    for update skip locked
  );

  v_ids := array(
    select o.id from private.push_outbox o
    where o.id in (select d.id from private.due_pushes d where d.is_wanted)
      -- Read again once the row is locked: another sender may have claimed it meanwhile.
      and (o.claimed_at is null or o.claimed_at < now() - interval '5 minutes')
    order by o.id
    limit least(greatest(coalesce(p_limit, 100), 1), 1000)
    for update skip locked
  );
  return query
  select
    d.id,
    array(select t.token from public.push_tokens t where t.user_id = d.user_id order by t.created_at, t.id),
    recipient.locale,
    d.category,
    n.type,
    m.kind,
    private.person_name(m.sender_id),
    m.body,
    coalesce(n.params, '{}'),
    jsonb_strip_nulls(jsonb_build_object(
      'notificationId', n.id,
      'messageId', m.id,
      'type', n.type,
      'conversationId', coalesce(n.conversation_id, m.conversation_id),
      'actorId', n.actor_id,
      'listingId', n.listing_id,
      'imageUrl', private.cover_path(coalesce(n.listing_id, c.listing_id))
    ))
  from private.due_pushes d
  join public.profiles recipient on recipient.id = d.user_id
  left join public.notifications n on n.id = d.notification_id
  left join public.messages m on m.id = d.message_id
  left join public.conversations c on c.id = m.conversation_id
  where d.id = any (v_ids)
  order by d.id;
  update private.push_outbox set claimed_at = clock_timestamp(), attempts = attempts + 1 where id = any (v_ids);
end
$$;

-- Delivered rows leave the outbox; devices that are gone get nothing more.
create function public.svc_finish_pushes(p_ids bigint[], p_dead_tokens text[]) returns void
language plpgsql security definer set search_path = ''
as $$
begin
  perform private.wait_for_account_deletion();
  delete from private.push_outbox where id = any (p_ids);
  delete from public.push_tokens where token = any (p_dead_tokens);
end
$$;

grant execute on function public.svc_claim_pushes, public.svc_finish_pushes to service_role;
