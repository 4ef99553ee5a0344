-- The sender names a message, so that sending it again after a lost answer can't store it twice.
grant insert (id) on public.messages to authenticated;
