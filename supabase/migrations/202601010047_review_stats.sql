-- profile_review_stats counts revealed reviews.
create function private.refresh_review_stats() returns trigger
language plpgsql security definer set search_path = ''
as $$
declare
  v_profile_ids uuid[];
begin
  if tg_op = 'UPDATE' then
    select array_agg(distinct c.reviewee_id) into v_profile_ids
    from changed c
    join former f on f.id = c.id
    where (f.rating, f.revealed_at) is distinct from (c.rating, c.revealed_at);
  else
    select array_agg(distinct reviewee_id) into v_profile_ids from changed where revealed_at is not null;
  end if;
  if v_profile_ids is null then
    return null;
  end if;

  -- Never on delete: a new row would name a profile that is just vanishing.
  if tg_op <> 'DELETE' then
    insert into public.profile_review_stats (profile_id)
    select id from unnest(v_profile_ids) id order by id
    on conflict do nothing;
  end if;
  perform from public.profile_review_stats
  where profile_id = any (v_profile_ids) order by profile_id for no key update;
  update public.profile_review_stats s
  set (rating_count, rating_average, positive_count) = (
    select count(*)::int, coalesce(round(avg(rating), 2), 0), (count(*) filter (where rating >= 4))::int
    from public.listing_reviews
    where reviewee_id = s.profile_id and revealed_at is not null
  )
  where profile_id = any (v_profile_ids);
  return null;
end
$$;
create trigger refresh_stats_after_insert after insert on public.listing_reviews
  referencing new table as changed for each statement execute function private.refresh_review_stats();
create trigger refresh_stats_after_update after update on public.listing_reviews
  referencing old table as former new table as changed
  for each statement execute function private.refresh_review_stats();
create trigger refresh_stats_after_delete after delete on public.listing_reviews
  referencing old table as changed for each statement execute function private.refresh_review_stats();
