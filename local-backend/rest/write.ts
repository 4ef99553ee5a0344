/*
 * Inserts, updates or deletes rows of one table and answers them only if the request prefers that.
 * The write is built first. When rows are wanted it becomes a common table expression, and the
 * same row builder that serves reads selects from it. The sent rows pass as one JSON parameter
 * that is read back as a table with the column types of the catalogue.
 */
import { isRecord, type Call, type Result } from './call';
import { quoted, type Table } from './catalogue';
import { ApiError, NotSupported } from './errors';
import { columnSql, Parameters } from './filters';
import { filtersSql, findTable, neededColumns, rowsSql, whereSql, type Scope } from './query';
import { parseSelection, type Selection } from './selection';

export async function writeRows(call: Call, name: string): Promise<Result> {
  const { tx, catalogue, method, search, preferences } = call;
  const table = findTable(catalogue, name);
  const selection = parseSelection(name, search);
  if (selection.limit !== undefined || selection.offset > 0) {
    throw new NotSupported('limits on a write');
  }
  const scope: Scope = { catalogue, parameters: new Parameters(), aliases: 0 };
  const write = writeSql(call, scope, selection, table);
  // An insert gives 201 with or without rows. Other writes give 200 with rows and 204 without.
  const status = method === 'POST' ? 201 : preferences.returnsRows ? 200 : 204;
  if (!preferences.returnsRows) {
    const { affectedRows = 0 } = await tx.query(write, scope.parameters.values);
    return { rows: affectedRows, total: preferences.count ? affectedRows : undefined, status };
  }
  // The alias is needed because an update also has the table "input" in reach, with columns of the
  // same names.
  const returned = neededColumns(catalogue, selection, table).map((column) =>
    columnSql(column, table, 't0'),
  );
  // Reads the changed rows from "written", since a query on the table itself would still see it as
  // it was before the statement. No conditions are passed because the write has already applied
  // them.
  const rows = rowsSql(scope, selection, table, 't0', 'written as t0', []);
  // A select without columns leaves nothing to return, but "returning" can't be empty, hence the
  // constant 1.
  const result = await tx.query<{ body: string; rows: number }>(
    `with written as (${write} returning ${returned.join(', ') || '1'})
     select coalesce(json_agg(item), '[]')::text as body, count(*)::int as rows from (${rows}) r`,
    scope.parameters.values,
  );
  const [found] = result.rows;
  if (!found) throw new Error('An aggregate gave no row');
  return { ...found, total: preferences.count ? found.rows : undefined, status };
}

function writeSql(call: Call, scope: Scope, selection: Selection, table: Table): string {
  const target = `public.${quoted(table.name)} as t0`;
  if (call.method === 'POST') return insertSql(call, scope, table, target);
  if (call.method !== 'PATCH' && call.method !== 'DELETE') {
    throw new NotSupported(`the method ${call.method}`);
  }
  const word = call.method === 'PATCH' ? 'UPDATE' : 'DELETE';
  // The hosted project refuses these too, so that a forgotten filter doesn't touch every row.
  if (selection.conditions.length === 0) {
    throw new ApiError(400, '21000', `${word} requires a WHERE clause`);
  }
  // Embeds are dropped here, so an inner embed shapes the answer but doesn't narrow which rows are
  // written. Filters on embedded tables likewise don't count for the check above.
  const where = whereSql(filtersSql(scope, { ...selection, embeds: [] }, table, 't0'));
  if (word === 'DELETE') return `delete from ${target} ${where}`;
  const { columns, source } = inputSql(call.input, scope, table);
  if (columns.length === 0) throw new NotSupported('an update without columns');
  const changes = columns.map((column) => `${column} = input.${column}`);
  return `update ${target} set ${changes.join(', ')} from ${source} ${where}`;
}

function insertSql(
  { input, search, preferences }: Call,
  scope: Scope,
  table: Table,
  target: string,
) {
  const { columns, source } = inputSql(input, scope, table);
  if (columns.length === 0) throw new NotSupported('an insert without columns');
  const values = columns.map((column) => `input.${column}`);
  const insert = `insert into ${target} (${columns.join(', ')}) select ${values.join(', ')} from ${source}`;
  if (!preferences.duplicates) return insert;
  // Without on_conflict the first key of the table decides what counts as a duplicate.
  const key = search.get('on_conflict')?.split(',') ?? table.keys[0] ?? [];
  const conflict = `on conflict (${key.map((column) => knownColumn(column, table)).join(', ')})`;
  if (preferences.duplicates === 'ignore') return `${insert} ${conflict} do nothing`;
  // Only the sent columns change in a row that exists already. The others keep their values.
  const changes = columns.map((column) => `${column} = excluded.${column}`);
  return `${insert} ${conflict} do update set ${changes.join(', ')}`;
}

/** The sent rows as a table "input", with the columns that any of them names. */
function inputSql(input: unknown, scope: Scope, table: Table) {
  const rows = Array.isArray(input) ? input : [input];
  if (!rows.every(isRecord)) throw new ApiError(400, 'PGRST102', 'Empty or invalid json');
  // Rows may name different columns: [{"a": 1}, {"b": 2}] gives the columns a and b, with null
  // where a row lacks one. An empty list gives no columns, which both callers refuse.
  const names = [...new Set(rows.flatMap(Object.keys))];
  const columns = names.map((name) => knownColumn(name, table));
  // The types are stored under the plain names, while the columns are quoted by now, so the index
  // links the two lists.
  const definitions = columns.map(
    (column, index) => `${column} ${table.columns[names[index] ?? '']}`,
  );
  // A single object is sent as a list of one, because json_to_recordset needs an array.
  const values = scope.parameters.add(JSON.stringify(rows));
  return {
    columns,
    source: `json_to_recordset(${values}::json) as input(${definitions.join(', ')})`,
  };
}

/**
 * Looks at own properties alone, so a name such as "constructor" is not taken for a column. Sent
 * column names have to pass here before they enter the SQL.
 */
function knownColumn(name: string, table: Table): string {
  if (Object.hasOwn(table.columns, name)) return quoted(name);
  throw new ApiError(
    400,
    'PGRST204',
    `Could not find the '${name}' column of '${table.name}' in the schema cache`,
  );
}
