-- Writes the card of an offer, a hand-off or a review into its chat. The body is what the other
-- party's banner shows, so it is in that person's language.
create function private.post_card(
  p_conversation_id uuid, p_sender_id uuid, p_kind text, p_event text, p_subject_id uuid, p_at timestamptz
) returns void
language sql security definer set search_path = ''
as $$
  insert into public.messages
    (conversation_id, sender_id, kind, body, offer_id, offer_event, handoff_id, handoff_event, review_id, created_at)
  select
    c.id,
    p_sender_id,
    p_kind,
    case when reader.locale = 'en' then t.english else t.spanish end,
    case p_kind when 'offer' then p_subject_id end,
    case p_kind when 'offer' then p_event end,
    case p_kind when 'handoff' then p_subject_id end,
    case p_kind when 'handoff' then p_event end,
    case p_kind when 'review' then p_subject_id end,
    p_at
  from public.conversations c
  join public.profiles reader on reader.id = case p_sender_id when c.buyer_id then c.seller_id else c.buyer_id end
  join (values
    ('offer', null, 'Offer', 'Oferta'),
    ('review', null, 'Rating', 'Calificación'),
    ('handoff', 'delivered', 'The seller marked delivery', 'El vendedor marcó la entrega'),
    ('handoff', 'confirmed', 'The buyer confirmed receipt', 'El comprador confirmó que recibió'),
    ('handoff', 'cancelled', 'The transaction was cancelled', 'La compraventa se canceló')
  ) t (kind, event, english, spanish) on t.kind = p_kind and (t.event is null or t.event = p_event)
  where c.id = p_conversation_id;
$$;
