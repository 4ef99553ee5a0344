-- Both texts can be changed for 24 hours after they were first posted. The same text again, after a lost
-- answer, is no change.

create function public.reply_to_review(p_review_id uuid, p_body text) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_caller uuid := private.require_caller();
  v_now timestamptz := clock_timestamp();
  v_body text := btrim(p_body, E' \t\r\n');
  v_review public.listing_reviews;
begin
  select * into v_review from public.listing_reviews
  where id = p_review_id and reviewee_id = v_caller and revealed_at is not null
  for no key update;
  if not found then
    raise exception 'not_allowed';
  end if;
  if private.is_suspended(v_caller) then
    raise exception 'user_suspended';
  end if;
  if v_body is null or char_length(v_body) not between 1 and 1000 then
    raise exception 'invalid_reply_body';
  end if;
  if v_body = v_review.reply_body then
    return;
  end if;
  if v_now > v_review.replied_at + interval '24 hours' then
    raise exception 'reply_edit_window_expired';
  end if;

  update public.listing_reviews
  set reply_body = v_body,
      replied_at = coalesce(replied_at, v_now),
      reply_updated_at = case when replied_at is not null then v_now end
  where id = p_review_id;
  if v_review.replied_at is null then
    perform private.notify(v_review.reviewer_id, 'review_replied', v_caller,
      v_review.listing_id, null, v_review.sale_id, null);
  end if;
end
$$;
grant execute on function public.reply_to_review to authenticated;

create function public.add_review_followup(p_review_id uuid, p_body text) returns void
language plpgsql security definer set search_path = ''
as $$
declare
  v_caller uuid := private.require_caller();
  v_now timestamptz := clock_timestamp();
  v_body text := btrim(p_body, E' \t\r\n');
  v_review public.listing_reviews;
begin
  select * into v_review from public.listing_reviews
  where id = p_review_id and reviewer_id = v_caller
  for no key update;
  if not found then
    raise exception 'not_allowed';
  end if;
  if private.is_suspended(v_caller) then
    raise exception 'user_suspended';
  end if;
  if v_body is null or char_length(v_body) not between 1 and 1000 then
    raise exception 'invalid_followup_body';
  end if;
  if v_body = v_review.followup_body then
    return;
  end if;
  if v_now > v_review.followup_at + interval '24 hours' then
    raise exception 'followup_edit_window_expired';
  end if;

  update public.listing_reviews
  set followup_body = v_body,
      followup_at = coalesce(followup_at, v_now),
      followup_updated_at = case when followup_at is not null then v_now end
  where id = p_review_id;
  if v_review.followup_at is null and v_review.revealed_at is not null then
    perform private.notify(v_review.reviewee_id, 'review_followup', v_caller,
      v_review.listing_id, null, v_review.sale_id, null);
  end if;
end
$$;
grant execute on function public.add_review_followup to authenticated;
