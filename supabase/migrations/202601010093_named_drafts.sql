-- The app names a draft row itself, so that asking again after a lost answer makes no second one.
grant insert (id) on public.listings to authenticated;
