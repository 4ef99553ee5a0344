import { lookUp } from '../http';
import { quoted, type Table } from './catalogue';
import { ApiError, NotSupported } from './errors';

export type Condition =
  | { join: 'and' | 'or'; negated: boolean; conditions: Condition[] }
  | { column: string; negated: boolean; operator: string; value: string };

/** The values of a statement: a request's words reach the database only through here. */
export class Parameters {
  readonly values: unknown[] = [];

  add(value: unknown): string {
    this.values.push(value);
    return `$${this.values.length}`;
  }
}

const COMPARISONS: Record<string, string> = {
  eq: '=',
  neq: '<>',
  gt: '>',
  gte: '>=',
  lt: '<',
  lte: '<=',
  like: 'like',
  ilike: 'ilike',
};

const STATES: Record<string, string> = {
  null: 'is null',
  not_null: 'is not null',
  true: 'is true',
  false: 'is false',
  unknown: 'is unknown',
};

const unreadable = (text: string) =>
  new ApiError(400, 'PGRST100', `"failed to parse filter (${text})"`);

/** Reads "eq.5" or "not.in.(1,2)". */
export function parseComparison(column: string, text: string): Condition {
  const [, not, operator, variant, value] =
    /^(not\.)?([a-z]+)(\([a-z]+\))?\.(.*)$/s.exec(text) ?? [];
  if (!operator || value === undefined) throw unreadable(text);
  if (variant) throw new NotSupported(`the filter "${operator}${variant}"`);
  return { column, negated: not !== undefined, operator, value };
}

/** Deeper brackets would overflow a stack, here or in the database. */
export const MAX_DEPTH = 100;

/** Reads the brackets of "or" and "and": "(a.eq.1,and(b.lt.2,c.is.null))". */
export function parseLogic(
  join: 'and' | 'or',
  negated: boolean,
  text: string,
  depth = 0,
): Condition {
  if (depth > MAX_DEPTH) throw unreadable(text);
  const conditions = splitList(text).map((part): Condition => {
    const [, not, innerJoin, inner] = /^(not\.)?(and|or)(\(.*\))$/s.exec(part) ?? [];
    if (inner) {
      return parseLogic(innerJoin as 'and' | 'or', not !== undefined, inner, depth + 1);
    }
    const [, column, rest] = /^([^.]+)\.(.*)$/s.exec(part) ?? [];
    if (!column || !rest) throw unreadable(text);
    const comparison = parseComparison(column, rest);
    return 'value' in comparison ? { ...comparison, value: unquote(comparison.value) } : comparison;
  });
  return { join, negated, conditions };
}

/** Splits "(a,b(c,d),"e,f")" at its own commas; a quote counts where a value begins. */
function splitList(text: string): string[] {
  if (!text.startsWith('(') || !text.endsWith(')')) throw unreadable(text);
  const parts: string[] = [];
  let depth = 0;
  let start = 1;
  for (let at = 1; at < text.length - 1; at++) {
    const letter = text[at];
    if (letter === '"' && '(,.'.includes(text[at - 1] ?? '')) {
      for (at++; at < text.length - 1 && text[at] !== '"'; at++) if (text[at] === '\\') at++;
    } else if (letter === '(') depth++;
    else if (letter === ')') depth--;
    else if (letter === ',' && depth === 0) {
      parts.push(text.slice(start, at));
      start = at + 1;
    }
  }
  const last = text.slice(start, -1);
  return last === '' && parts.length === 0 ? [] : [...parts, last];
}

const unquote = (text: string) =>
  /^".*"$/s.test(text) ? text.slice(1, -1).replace(/\\(.)/gs, '$1') : text;

export function conditionSql(
  condition: Condition,
  table: Table,
  alias: string,
  parameters: Parameters,
): string {
  const not = condition.negated ? 'not ' : '';
  if ('join' in condition) {
    const parts = condition.conditions.map((part) => conditionSql(part, table, alias, parameters));
    if (parts.length === 0) throw unreadable('()');
    return `${not}(${parts.join(` ${condition.join} `)})`;
  }
  const { operator, value } = condition;
  const column = columnSql(condition.column, table, alias);
  const type = table.columns[condition.column];
  if (operator === 'in') {
    const values = parameters.add(splitList(value).map(unquote));
    return `${not}(${column} = any(${values}::text[]::${type}[]))`;
  }
  if (operator === 'is') {
    const state = lookUp(STATES, value.toLowerCase());
    if (!state) throw unreadable(`is.${value}`);
    return `${not}(${column} ${state})`;
  }
  const comparison = lookUp(COMPARISONS, operator);
  if (!comparison) throw new NotSupported(`the filter "${operator}"`);
  return comparison.endsWith('like')
    ? `${not}(${column} ${comparison} ${parameters.add(value.replaceAll('*', '%'))}::text)`
    : `${not}(${column} ${comparison} ${parameters.add(value)}::text::${type})`;
}

/** A column that the table really has, quoted. */
export function columnSql(name: string, table: Table, alias: string): string {
  if (!Object.hasOwn(table.columns, name)) {
    throw new ApiError(400, '42703', `column ${table.name}.${name} does not exist`);
  }
  return `${alias}.${quoted(name)}`;
}
