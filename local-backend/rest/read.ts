/*
 * Answers a read of one table with a single statement that returns the JSON body, the number of
 * rows in it and, if asked for, the total. The filters are built once and shared by the row query
 * and the count. The parameter values are handed over after both texts are complete.
 */
import type { Call, Result } from './call';
import { quoted } from './catalogue';
import { Parameters } from './filters';
import { filtersSql, findTable, rowsSql, whereSql, type Scope } from './query';
import { parseSelection } from './selection';

export async function readRows(call: Call, name: string): Promise<Result> {
  const { tx, catalogue, search, preferences } = call;
  await tx.exec('set transaction read only');
  const table = findTable(catalogue, name);
  const selection = parseSelection(name, search);
  const scope: Scope = { catalogue, parameters: new Parameters(), aliases: 0 };
  const from = `public.${quoted(name)} as t0`;
  const conditions = filtersSql(scope, selection, table, 't0');
  const rows = rowsSql(scope, selection, table, 't0', from, conditions);
  // The count repeats the filters without limit or offset, so a page of 5 rows can report a total
  // of over 1000.
  const total = preferences.count
    ? `(select count(*) from ${from} ${whereSql(conditions)})::int`
    : 'null';
  const result = await tx.query<{ body: string; rows: number; total: number | null }>(
    `select coalesce(json_agg(item), '[]')::text as body, count(*)::int as rows, ${total} as total
       from (${rows}) r`,
    scope.parameters.values,
  );
  const [found] = result.rows;
  if (!found) throw new Error('An aggregate gave no row');
  // SQL null marks a total that nobody asked for, and the result expresses that as undefined.
  return { ...found, total: found.total ?? undefined, offset: selection.offset, status: 200 };
}
