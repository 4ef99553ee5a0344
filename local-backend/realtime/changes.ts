import type { Backend } from '../http';

/** The tables whose changes the hosted project publishes, with their keys. */
export const PUBLISHED_TABLES: Record<string, string> = {
  messages: 'id',
  notifications: 'id',
  listing_offers: 'id',
  listing_handoffs: 'id',
  user_presence: 'user_id',
};

export type Change = {
  table: string;
  type: 'INSERT' | 'UPDATE' | 'DELETE';
  key: string;
  at: string;
};

const ANNOUNCE = `
  create or replace function local_backend.announce_change() returns trigger
  language plpgsql security definer set search_path = ''
  as $$
  begin
    perform pg_notify('row_changes', json_build_object(
      'table', tg_table_name,
      'type', tg_op,
      'key', case tg_op when 'DELETE' then to_jsonb(old) else to_jsonb(new) end ->> tg_argv[0],
      'at', clock_timestamp())::text);
    return null;
  end $$;`;

/** Tells of every committed change of the published tables, in their order. */
export async function watchChanges(
  { db, onClose }: Backend,
  onChange: (change: Change) => Promise<void>,
) {
  const triggers = Object.entries(PUBLISHED_TABLES).map(
    ([table, key]) => `
      create or replace trigger announce_change after insert or update or delete on public.${table}
      for each row execute function local_backend.announce_change('${key}');`,
  );
  await db.exec([ANNOUNCE, ...triggers].join('\n'));
  let last = Promise.resolve();
  const stop = await db.listen('row_changes', (text) => {
    last = last.then(() => onChange(JSON.parse(text) as Change)).catch(console.error);
  });
  onClose(async () => {
    await stop();
    await last;
  });
}
