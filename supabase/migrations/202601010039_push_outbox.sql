-- What send-push still has to deliver.
create table private.push_outbox (
  id              bigint generated always as identity primary key,
  notification_id uuid references public.notifications on delete cascade,
  message_id      uuid references public.messages on delete cascade,
  claimed_at      timestamptz,
  attempts        int not null default 0,
  doubts          int not null default 0,  -- attempts that may have delivered it
  created_at      timestamptz not null default clock_timestamp(),
  check (num_nonnulls(notification_id, message_id) = 1)
);
create index on private.push_outbox (notification_id) where notification_id is not null;
create index on private.push_outbox (message_id) where message_id is not null;

create function private.queue_push() returns trigger
language plpgsql security definer set search_path = ''
as $$
begin
  if tg_table_name = 'messages' then
    insert into private.push_outbox (message_id) values (new.id);
  else
    insert into private.push_outbox (notification_id) values (new.id);
  end if;
  return null;
end
$$;
create trigger queue_push after insert on public.notifications
  for each row execute function private.queue_push();
-- The other kinds come with a notification of their own.
create trigger queue_push after insert on public.messages
  for each row when (
    new.kind in ('text', 'image', 'location', 'listing')
    or (new.kind = 'handoff' and new.handoff_event in ('delivered', 'cancelled'))
  )
  execute function private.queue_push();
