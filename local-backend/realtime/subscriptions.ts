import { z } from 'zod';

import type { Backend, Claims } from '../http';
import { quoted, readCatalogue, type Table } from '../rest/catalogue';
import { columnSql, conditionSql, Parameters, parseComparison } from '../rest/filters';
import { findTable } from '../rest/query';
import { PUBLISHED_TABLES, type Change } from './changes';

export const requestedChanges = z.array(
  z.object({
    event: z.enum(['*', 'INSERT', 'UPDATE', 'DELETE']),
    schema: z.literal('public'),
    table: z.enum(Object.keys(PUBLISHED_TABLES)),
    filter: z
      .string()
      .regex(/^\w+=(eq|in)\./)
      .optional(),
  }),
);

export type Subscription = z.infer<typeof requestedChanges>[number] & { id: number };

/** As many ids as fit a row of the hosted service's index. */
const MAX_FILTER_VALUES = 69;

export const isTooWide = ({ filter = '' }: Subscription) =>
  /^\w+=in\./.test(filter) && filter.split(',').length > MAX_FILTER_VALUES;

/** What the subscriber learns of a change; null when nothing. */
export async function changeFor(
  change: Change,
  subscription: Subscription,
  claims: Claims,
  backend: Backend,
) {
  if (subscription.table !== change.table) return null;
  if (subscription.event !== '*' && subscription.event !== change.type) return null;
  const catalogue = await readCatalogue(backend.db);
  const table = findTable(catalogue, change.table);
  const key = PUBLISHED_TABLES[change.table] ?? 'id';
  const oldRecord = { [key]: change.key };
  const data = {
    schema: 'public',
    table: change.table,
    type: change.type,
    commit_timestamp: change.at,
    columns: Object.entries(table.columns).map(([name, type]) => ({ name, type })),
    errors: null,
  };
  if (change.type === 'DELETE') {
    // Only the key of a deleted row is known, so no other filter can match.
    const isWanted = !subscription.filter || subscription.filter === `${key}=eq.${change.key}`;
    return isWanted ? { ...data, old_record: oldRecord } : null;
  }
  const record = await readAs(claims, backend, table, key, change.key, subscription.filter);
  if (!record) return null;
  return { ...data, record, ...(change.type === 'UPDATE' && { old_record: oldRecord }) };
}

/** The row, if it fits the filter and the caller may read it. */
async function readAs(
  claims: Claims,
  backend: Backend,
  table: Table,
  key: string,
  value: string,
  filter?: string,
): Promise<unknown> {
  const parameters = new Parameters();
  const conditions = [`${key}=eq.${value}`, ...(filter ? [filter] : [])].map((text) => {
    const [column = '', ...comparison] = text.split('=');
    return conditionSql(parseComparison(column, comparison.join('=')), table, 't0', parameters);
  });
  const columns = Object.keys(table.columns).map((column) => columnSql(column, table, 't0'));
  const read = backend.transaction(claims, (tx) =>
    tx.query<{ record: unknown }>(
      `select row_to_json(r) as record from (
         select ${columns.join(', ')} from public.${quoted(table.name)} t0
          where ${conditions.join(' and ')}) r`,
      parameters.values,
    ),
  );
  const result = await read.catch((error: { code?: string }) => {
    // Guests may not read the table at all.
    if (error.code === '42501') return { rows: [] };
    throw error;
  });
  return result.rows[0]?.record;
}
