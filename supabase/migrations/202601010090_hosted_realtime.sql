-- The tables whose changes the app follows. Deletes carry the bare id, which is the default.
alter publication supabase_realtime add table
  public.messages,
  public.notifications,
  public.listing_offers,
  public.listing_handoffs,
  public.user_presence;
