/*
 * Parses the query string of a request into a tree of selections, one for the main table and one
 * for each embedded table. The select text is read first by a recursive reader that builds the
 * tree. The remaining parameters are then placed on the node that their dotted path names. Table
 * and column names are not checked against the catalogue here.
 */
import { lookUp } from '../http';
import { ApiError, NotSupported } from './errors';
import { MAX_DEPTH, parseComparison, parseLogic, type Condition } from './filters';

/**
 * The column is the name as sent, whereas the direction is already SQL and may be empty.
 */
type Order = { column: string; direction: string };

/** One table of a request with what is read of it, and the tables embedded in its rows. */
export type Selection = {
  table: string;
  /** The name in the answer. */
  name: string;
  hint?: string;
  /**
   * When true, a parent row without a match is left out instead of showing an empty embed.
   */
  isInner: boolean;
  columns: { name: string; column: string }[];
  embeds: Selection[];
  conditions: Condition[];
  order: Order[];
  /**
   * Stays undefined when not requested, which writeRows relies on to tell a missing limit from 0.
   */
  limit?: number;
  offset: number;
};

/**
 * Builds new arrays on each call, since parsing pushes into them.
 */
const emptySelection = (table: string): Selection => ({
  table,
  name: table,
  isInner: false,
  columns: [],
  embeds: [],
  conditions: [],
  order: [],
  offset: 0,
});

/** Reads the address of a request for the table: select, filters, order, limit and offset. */
export function parseSelection(table: string, search: URLSearchParams): Selection {
  const root = emptySelection(table);
  const reader = { text: search.get('select') ?? '*', at: 0 };
  if (reader.text !== '') readItems(reader, root);
  // The reader stops at a closing bracket it didn't open, so "id)" ends at position 2 of 3 and is
  // refused.
  if (reader.at < reader.text.length) throw unreadable(reader.text);
  // The select must be read before this loop, because a path such as "messages.order" needs its
  // embed to exist.
  for (const [key, value] of search) {
    if (!['select', 'columns', 'on_conflict'].includes(key)) applyParameter(root, key, value);
  }
  return root;
}

const unreadable = (text: string) =>
  new ApiError(400, 'PGRST100', `"failed to parse select parameter (${text})"`);

/**
 * One cursor shared by all levels of the recursion: a nested call moves it on, and its caller
 * continues from there.
 */
type Reader = { text: string; at: number };

function readItems(reader: Reader, selection: Selection, depth = 0) {
  // Bounds the recursion, so that deep nesting gives an ordinary 400 instead of exhausting the
  // stack.
  if (depth > MAX_DEPTH) throw unreadable(reader.text);
  do {
    const { text, at } = reader;
    // For "followed:user_follows!inner(id)" this gives the alias "followed", the name
    // "user_follows" and the hints "!inner". In "id::text" no alias fits, so the item is "id" and
    // the colon after it leads to the refusal of casts.
    const [item, alias, name = '', hints = ''] =
      /^(?:(\w+):)?(\w+|\*)((?:!\w+)*)/.exec(text.slice(at)) ?? [];
    if (!item) {
      if (text.startsWith('...', at)) throw new NotSupported('spread embeds');
      throw unreadable(text);
    }
    reader.at += item.length;
    const next = text[reader.at];
    if (next === '(') {
      const words = hints.split('!').slice(1);
      const embed = emptySelection(name);
      embed.name = alias ?? name;
      embed.isInner = words.includes('inner');
      embed.hint = words.find((word) => word !== 'inner' && word !== 'left');
      reader.at++;
      // Empty brackets are allowed and give an embed without fields.
      if (text[reader.at] !== ')') readItems(reader, embed, depth + 1);
      if (text[reader.at++] !== ')') throw unreadable(text);
      selection.embeds.push(embed);
    } else if (next === undefined || next === ',' || next === ')') {
      selection.columns.push({ name: alias ?? name, column: name });
    } else if (':-.'.includes(next)) {
      throw new NotSupported('casts, paths and aggregates in a select');
    } else throw unreadable(text);
  } while (reader.text[reader.at] === ',' && ++reader.at);
}

/**
 * In "listings.status" the path is "listings" and the last part "status". In "messages.not.or" the
 * "not" belongs to the logic, so it is removed before the path is followed.
 */
function applyParameter(root: Selection, key: string, value: string) {
  const path = key.split('.');
  const last = path.pop() ?? '';
  const isLogic = last === 'and' || last === 'or';
  const negated = isLogic && path.at(-1) === 'not';
  if (negated) path.pop();
  const selection = path.reduce((parent, name) => {
    const child = parent.embeds.find((embed) => embed.name === name || embed.table === name);
    if (child) return child;
    throw new ApiError(
      400,
      'PGRST108',
      `'${name}' is not an embedded resource in this request`,
      null,
      `Verify that '${name}' is included in the 'select' query parameter.`,
    );
  }, root);
  // Conditions add up when a parameter is repeated, whereas a later order, limit or offset
  // replaces the earlier one.
  if (isLogic) selection.conditions.push(parseLogic(last, negated, value));
  else if (last === 'order') selection.order = value.split(',').map(parseOrder);
  else if (last === 'limit') selection.limit = parseWhole(value);
  else if (last === 'offset') selection.offset = parseWhole(value);
  else if (selection.embeds.some((embed) => embed.name === last)) {
    throw new NotSupported('filters on whether an embedded row exists');
  } else selection.conditions.push(parseComparison(last, value));
}

const DIRECTIONS: Record<string, string> = {
  asc: 'asc',
  desc: 'desc',
  nullsfirst: 'nulls first',
  nullslast: 'nulls last',
};

function parseOrder(text: string): Order {
  if (text.includes('(')) throw new NotSupported('order by an embedded column');
  // "created_at.desc.nullslast" becomes the column "created_at" with the direction "desc nulls
  // last".
  const [column = '', ...words] = text.split('.');
  const direction = words.map((word) => {
    const sql = lookUp(DIRECTIONS, word);
    if (!sql) throw new ApiError(400, 'PGRST100', `"failed to parse order (${text})"`);
    return sql;
  });
  return { column, direction: direction.join(' ') };
}

/**
 * Accepts 0 and above, and refuses "-1", "1.5" and "ten" with 416.
 */
function parseWhole(text: string): number {
  const value = Number(text);
  if (Number.isInteger(value) && value >= 0) return value;
  throw new ApiError(416, 'PGRST103', 'Requested range not satisfiable');
}
