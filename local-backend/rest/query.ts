/*
 * Turns a parsed selection into SQL text, with values and field names kept as parameters. The work
 * is recursive: rowsSql builds the JSON object of a row, each embed in it becomes a subquery, and
 * that subquery is again made by rowsSql with its own filters, order and limit. Joins come from
 * the foreign keys of the catalogue, where an embed must match exactly one relation. One Scope is
 * passed through the whole recursion, so aliases stay distinct and parameters collect in one list.
 */
import { quoted, type Catalogue, type ForeignKey, type Table } from './catalogue';
import { ApiError, NotSupported } from './errors';
import { columnSql, conditionSql, type Parameters } from './filters';
import type { Selection } from './selection';

/** The hosted project answers no more rows than this at once, embedded ones included. */
export const MAX_ROWS = 1000;

/**
 * The kind is seen from the parent: "to one" when the parent holds the foreign key, "to many" when
 * the embedded table holds it, "through" when a third table holds both keys.
 */
type Relation = { foreignKey: ForeignKey; kind: 'to one' | 'to many' | 'through' };

/**
 * State of one statement, changed while its SQL is built. The values in the parameters belong to
 * the text made with the same scope, so neither can be reused with another.
 */
export type Scope = { catalogue: Catalogue; parameters: Parameters; aliases: number };

export function findTable(catalogue: Catalogue, name: string): Table {
  const table = catalogue.tables.get(name);
  if (table) return table;
  throw new ApiError(
    404,
    'PGRST205',
    `Could not find the table 'public.${name}' in the schema cache`,
  );
}

/** Statement for the rows of a selection, one JSON object each, in a column "item". */
export function rowsSql(
  scope: Scope,
  selection: Selection,
  table: Table,
  alias: string,
  from: string,
  conditions: string[],
): string {
  const order = selection.order.map(
    ({ column, direction }) => `${columnSql(column, table, alias)} ${direction}`,
  );
  // A requested limit can lower the cap but not raise it: 10 stays 10, 5000 becomes 1000, and 0
  // stays 0 because the default replaces undefined alone.
  const { limit = MAX_ROWS, offset } = selection;
  return [
    `select ${objectSql(scope, selection, table, alias)} as item from ${from}`,
    whereSql(conditions),
    order.length > 0 ? `order by ${order.join(', ')}` : '',
    `limit ${scope.parameters.add(Math.min(limit, MAX_ROWS))}::int`,
    offset > 0 ? `offset ${scope.parameters.add(offset)}::int` : '',
  ].join(' ');
}

/**
 * Gives an empty string without conditions, since a bare "where" is a syntax error.
 */
export const whereSql = (conditions: string[]) =>
  conditions.length > 0 ? `where ${conditions.join(' and ')}` : '';

/** The filters of a selection, with one for each embed that has to exist. */
export function filtersSql(
  scope: Scope,
  selection: Selection,
  table: Table,
  alias: string,
): string[] {
  const own = selection.conditions.map((condition) =>
    conditionSql(condition, table, alias, scope.parameters),
  );
  const inner = selection.embeds
    .filter((embed) => embed.isInner)
    .map((embed) => {
      // This join gets its own alias, apart from the one that objectSql later makes for the same
      // embed. Its conditions include the filters of the embed and, through filtersSql, the inner
      // embeds nested in it, so a parent row stays only if the whole chain has a match.
      const { from, conditions } = joinEmbed(scope, embed, table, alias);
      return `exists (select from ${from} ${whereSql(conditions)})`;
    });
  return [...own, ...inner];
}

function objectSql(scope: Scope, selection: Selection, table: Table, alias: string): string {
  const columns = selection.columns.flatMap(({ name, column }) =>
    column === '*'
      ? Object.keys(table.columns).map((each) => ({ name: each, column: each }))
      : [{ name, column }],
  );
  const fields = [
    ...columns.map(({ name, column }) => [name, columnSql(column, table, alias)] as const),
    ...selection.embeds.map((embed) => [embed.name, embedSql(scope, embed, table, alias)] as const),
  ];
  // Each field takes two arguments of json_build_object, its name and its value, so 50 fields
  // reach the 100 arguments that PostgreSQL accepts by default.
  if (fields.length > 50) throw new NotSupported('more than 50 fields in a row');
  // The cast is needed because json_build_object takes arguments of any type, which leaves
  // PostgreSQL nothing to infer the type of a bare parameter from.
  const pairs = fields.map(([name, value]) => `${scope.parameters.add(name)}::text, ${value}`);
  return `json_build_object(${pairs.join(', ')})`;
}

/**
 * A list without rows becomes [] through coalesce, while a single embed is a plain scalar subquery
 * and becomes null when nothing matches. That subquery must give at most one row, which isMany has
 * to guarantee.
 */
function embedSql(scope: Scope, embed: Selection, parent: Table, parentAlias: string): string {
  const { table, alias, from, conditions, isMany } = joinEmbed(scope, embed, parent, parentAlias);
  const rows = rowsSql(scope, embed, table, alias, from, conditions);
  return isMany ? `(select coalesce(json_agg(item), '[]') from (${rows}) r)` : `(${rows})`;
}

function joinEmbed(scope: Scope, embed: Selection, parent: Table, parentAlias: string) {
  const { foreignKey, kind } = findRelation(scope.catalogue, parent, embed);
  const table = findTable(scope.catalogue, embed.table);
  // Counting up first makes t1 the first alias, as the callers already use t0 for the main table.
  const alias = `t${++scope.aliases}`;
  // The first of the pair is the side that holds the foreign key. If column c points at k, a "to
  // one" embed t1 of t0 joins on t0.c = t1.k, and a "to many" embed on t1.c = t0.k. Composite keys
  // pair their columns by position.
  const [outer, inner] = kind === 'to one' ? [parentAlias, alias] : [alias, parentAlias];
  const join = foreignKey.columns.map(
    (column, index) =>
      `${outer}.${quoted(column)} = ${inner}.${quoted(foreignKey.targetColumns[index] ?? '')}`,
  );
  // A "to many" relation whose foreign key columns are themselves a key of the embedded table can
  // match one row at most, so it is answered as an object instead of a list.
  return {
    table,
    alias,
    from: `public.${quoted(table.name)} as ${alias}`,
    conditions: [...join, ...filtersSql(scope, embed, table, alias)],
    isMany: kind === 'to many' && !isKey(table, foreignKey.columns),
  };
}

/**
 * Column order doesn't matter but the length does: (a, b) matches the key (b, a), while (a) alone
 * doesn't, as it may repeat.
 */
const isKey = (table: Table, columns: string[]) =>
  table.keys.some(
    (key) => key.length === columns.length && key.every((column) => columns.includes(column)),
  );

/** The columns of the table itself that an answer needs. */
export function neededColumns(catalogue: Catalogue, selection: Selection, table: Table): string[] {
  // An embed joins on the parent's side of the relation: its foreign key columns for "to one", the
  // columns pointed at otherwise. They are needed even when the select doesn't name them.
  const joined = selection.embeds.flatMap((embed) => {
    const { foreignKey, kind } = findRelation(catalogue, table, embed);
    return kind === 'to one' ? foreignKey.columns : foreignKey.targetColumns;
  });
  const own = selection.columns.flatMap(({ column }) =>
    column === '*' ? Object.keys(table.columns) : [column],
  );
  const ordered = selection.order.map(({ column }) => column);
  // Duplicates must go, because a column returned twice would be ambiguous when the outer query
  // reads it by name.
  return [...new Set([...own, ...joined, ...ordered])];
}

function findRelation({ foreignKeys, tables }: Catalogue, parent: Table, embed: Selection) {
  const direct = foreignKeys.flatMap((foreignKey): Relation[] => [
    ...(foreignKey.table === parent.name && foreignKey.target === embed.table
      ? [{ foreignKey, kind: 'to one' as const }]
      : []),
    ...(foreignKey.target === parent.name && foreignKey.table === embed.table
      ? [{ foreignKey, kind: 'to many' as const }]
      : []),
  ]);
  // A table whose primary key joins both sides relates them too, and can make an embed ambiguous.
  const through = foreignKeys
    .filter((near) => near.target === parent.name)
    .flatMap((near) =>
      foreignKeys.filter(
        (far) =>
          far !== near &&
          far.table === near.table &&
          far.target === embed.table &&
          [...near.columns, ...far.columns].every((column) =>
            tables.get(near.table)?.keys[0]?.includes(column),
          ),
      ),
    )
    .map((foreignKey): Relation => ({ foreignKey, kind: 'through' }));
  // A hint picks a direct relation by the name of its foreign key or by its column, and a relation
  // through a joining table by the name of that table.
  const { hint } = embed;
  const found = [...direct, ...through].filter(
    ({ foreignKey, kind }) =>
      !hint ||
      (kind === 'through'
        ? foreignKey.table === hint
        : foreignKey.name === hint || foreignKey.columns.join() === hint),
  );
  const [relation, ...others] = found;
  const pair = `'${parent.name}' and '${embed.table}'`;
  if (!relation) {
    throw new ApiError(
      400,
      'PGRST200',
      `Could not find a relationship between ${pair} in the schema cache`,
      `Searched for a foreign key relationship between ${pair}${hint ? ` using the hint '${hint}'` : ''} in the schema 'public', but no matches were found.`,
    );
  }
  if (others.length > 0) {
    const names = found.map(({ foreignKey }) => `'${embed.table}!${foreignKey.name}'`);
    throw new ApiError(
      300,
      'PGRST201',
      `Could not embed because more than one relationship was found for ${pair}`,
      null,
      `Try changing '${embed.table}' to one of the following: ${names.join(', ')}. Find the desired relationship in the 'details' key.`,
    );
  }
  // Refused after the ambiguity check, so that such a relation still counts as a rival of a direct
  // one.
  if (relation.kind === 'through') throw new NotSupported('embeds through a joining table');
  return relation;
}
