-- Every mail and text message that the local services send.
create schema inbox;
create table inbox.messages (
  id      bigint generated always as identity primary key,
  sent_to text not null,
  subject text not null,
  body    text not null,
  code    text,
  link    text,
  sent_at timestamptz not null default clock_timestamp()
);
