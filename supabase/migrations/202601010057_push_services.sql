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

-- Outbox rows with their recipient.
create view private.outgoing_pushes as
select
  o.id,
  o.notification_id,
  o.message_id,
  push.category,
  push.user_id,
  -- Somebody waits for it: there is a device, the category is not switched off, and a late one is still unread.
  exists (select from public.push_tokens t where t.user_id = push.user_id)
    and coalesce((to_jsonb(p) ->> push.category)::boolean, true)
    and (o.created_at > now() - interval '5 minutes' or not push.is_read) as is_wanted
from private.push_outbox o
left join public.notifications n on n.id = o.notification_id
left join public.messages m on m.id = o.message_id
left join public.conversations c on c.id = m.conversation_id
cross join lateral (
  select
    private.push_category(n.type) as category,
    coalesce(n.user_id, case m.sender_id when c.buyer_id then c.seller_id else c.buyer_id end) as user_id,
    (n.read_at is not null
      or m.created_at <= case m.sender_id when c.buyer_id then c.seller_last_read_at else c.buyer_last_read_at end
    ) is true as is_read
) push
left join public.push_preferences p on p.user_id = push.user_id;

create index on private.push_outbox (created_at);

-- data.imageUrl holds the storage path of the cover; send-push makes an address of it.
create function public.svc_claim_pushes(p_limit int) returns table (
  id bigint, tokens text[], locale text, category text, type text, kind text,
  sender_name text, body text, params jsonb, data jsonb
)
language plpgsql security definer set search_path = ''
as $$
#variable_conflict use_column
declare
  v_limit int := least(greatest(coalesce(p_limit, 100), 1), 1000);
  v_due bigint[];
  v_ids bigint[];
begin
  -- Only so many at once: after a long outage the whole queue would take longer than a call may. What
  -- waited for a day is no news any more. A claim lapses after five minutes, and five more each time, up to half an
  -- hour; but what may have rung waits twice as long each time. Several senders run at once; each passes over the
  -- rows that another one holds.
  loop
    v_due := array(
      select o.id from private.push_outbox o
      where o.created_at > now() - interval '1 day'
        and (
          o.claimed_at is null
          or o.claimed_at < now() - interval '5 minutes' * greatest(least(o.attempts, 6), 2 ^ (o.doubts - 1))
        )
      order by o.created_at
      limit 1000
      for update skip locked
    );
    delete from private.push_outbox
    where id in (select d.id from private.outgoing_pushes d where d.id = any (v_due) and not d.is_wanted);
    v_ids := array(
      select o.id from private.push_outbox o
      where o.id = any (v_due)
      order by o.id
      limit v_limit
    );
    -- Many that nobody wants hide no other one behind them.
    exit when cardinality(v_ids) = v_limit
      or cardinality(v_due) < 1000
      or clock_timestamp() > now() + interval '2 seconds';
  end loop;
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
  from private.outgoing_pushes d
  join public.profiles recipient on recipient.id = d.user_id
  left join public.notifications n on n.id = d.notification_id
  left join public.messages m on m.id = d.message_id
  left join public.conversations c on c.id = m.conversation_id
  where d.id = any (v_ids)
  order by d.id;
  -- A sender that ends midway tells nothing: until it does, each push may have arrived.
  update private.push_outbox
  set claimed_at = clock_timestamp(), attempts = attempts + 1, doubts = doubts + 1
  where id = any (v_ids);
end
$$;

-- Whether a device still has the app is often known only some time after a push was taken.
create table private.push_tickets (
  id      text primary key,  -- the relay's
  token   text not null,
  sent_at timestamptz not null default clock_timestamp()
);
create index on private.push_tickets (sent_at);

-- Delivered rows leave the outbox; devices that are gone get nothing more. p_tickets: tokens by ticket. p_refused_ids:
-- what surely reached nobody.
create function public.svc_finish_pushes(
  p_ids bigint[], p_dead_tokens text[], p_tickets jsonb default '{}', p_refused_ids bigint[] default '{}'
) returns void
language plpgsql security definer set search_path = ''
as $$
begin
  perform private.wait_for_account_deletion();
  delete from private.push_outbox where id = any (p_ids);
  update private.push_outbox set doubts = doubts - 1 where id = any (p_refused_ids);
  delete from public.push_tokens where token = any (p_dead_tokens);
  insert into private.push_tickets (id, token) select key, value from jsonb_each_text(p_tickets) on conflict do nothing;
end
$$;

-- The tickets whose receipts should be there by now.
create function public.svc_due_receipts(p_limit int) returns text[]
language sql stable security definer set search_path = ''
as $$
  select array(
    select id from private.push_tickets
    where sent_at < now() - interval '15 minutes'
    order by sent_at
    limit least(greatest(coalesce(p_limit, 100), 1), 1000)
  );
$$;

-- A device that has registered again since its push was sent is there.
create function public.svc_finish_receipts(p_ids text[], p_gone_ids text[]) returns void
language plpgsql security definer set search_path = ''
as $$
begin
  perform private.wait_for_account_deletion();
  delete from public.push_tokens
  using private.push_tickets as ticket
  where ticket.id = any (p_gone_ids)
    and push_tokens.token = ticket.token
    and push_tokens.created_at < ticket.sent_at;
  delete from private.push_tickets where id = any (p_ids);
end
$$;

grant execute on function
  public.svc_claim_pushes, public.svc_finish_pushes, public.svc_due_receipts, public.svc_finish_receipts
  to service_role;
