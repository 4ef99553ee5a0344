/*
 * Calls a database procedure within the transaction of the request and answers its result as JSON
 * text. Arguments come from the address for GET and HEAD and from the body for POST. They are
 * matched against the catalogue before any SQL is built, then travel as one JSON parameter that
 * json_to_record turns into typed columns. What the procedure returns decides the statement:
 * nothing, a row or a plain value.
 */
import { isRecord, type Call, type Result } from './call';
import { quoted, type Procedure } from './catalogue';
import { ApiError, NotSupported } from './errors';
import { MAX_ROWS } from './query';

export async function callProcedure(call: Call, name: string): Promise<Result> {
  const { tx, method, search, preferences } = call;
  const isRead = method === 'GET' || method === 'HEAD';
  if (!isRead && method !== 'POST') throw new NotSupported(`the method ${method} on procedures`);
  const input = isRead ? Object.fromEntries(search) : call.input;
  if (!isRead && search.size > 0) throw new NotSupported("filters on a procedure's rows");
  if (!isRecord(input)) throw new ApiError(400, 'PGRST102', 'Empty or invalid json');
  const procedure = findProcedure(call, name, Object.keys(input));
  // This has to precede the call, so that PostgreSQL refuses table writes made by the procedure.
  if (isRead || !procedure.isVolatile) await tx.exec('set transaction read only');

  // Optional parameters that were not sent stay out of the call, which lets the defaults of the
  // function apply.
  const given = procedure.parameters.filter((parameter) => Object.hasOwn(input, parameter.name));
  const definitions = given.map((parameter) => `${quoted(parameter.name)} ${parameter.type}`);
  const passed = given.map(({ name: each }) => `${quoted(each)} => input.${quoted(each)}`);
  // Without arguments the statement has no $1, and PostgreSQL rejects a value that no placeholder
  // uses.
  const values = given.length > 0 ? [JSON.stringify(input)] : [];
  const source =
    given.length > 0 ? `json_to_record($1::json) as input(${definitions.join(', ')}), ` : '';
  const invocation = `public.${quoted(name)}(${passed.join(', ')})`;
  if (procedure.returns === 'nothing') {
    await tx.query(`select from ${source}lateral ${invocation}`, values);
    return { rows: 1, isValue: true, status: 204 };
  }
  const rows =
    procedure.returns === 'row'
      ? `select row_to_json(r) as item from (select f.* from ${source}lateral ${invocation} f) r`
      : `select to_json(f.value) as item from ${source}lateral ${invocation} f(value)`;
  // The total is counted before the limit and the rows after it: 1200 rows from a set give rows
  // 1000 and total 1200.
  const result = await tx.query<{ body: string; value: string; rows: number; total: number }>(
    `with called as materialized (${rows})
     select coalesce(json_agg(item), '[]')::text as body, coalesce(json_agg(item) -> 0, 'null')::text as value,
       count(*)::int as rows, (select count(*)::int from called) as total
     from (select item from called limit ${MAX_ROWS}) r`,
    values,
  );
  const [found] = result.rows;
  if (!found) throw new Error('An aggregate gave no row');
  // A procedure that is not a set answers its first item, or the JSON text null when it gave no
  // row.
  return {
    body: procedure.isSet ? found.body : found.value,
    isValue: !procedure.isSet,
    rows: found.rows,
    total: preferences.count ? found.total : undefined,
    status: 200,
  };
}

/**
 * An unknown name, a missing required parameter and an unknown argument all end in the same 404.
 */
function findProcedure({ catalogue }: Call, name: string, given: string[]): Procedure {
  const procedure = catalogue.procedures.get(name);
  const fits = procedure?.parameters.every(
    (parameter) => !parameter.required || given.includes(parameter.name),
  );
  const isKnown = given.every((each) =>
    procedure?.parameters.some((parameter) => parameter.name === each),
  );
  if (procedure && fits && isKnown) return procedure;
  const signature = given.length > 0 ? `public.${name}(${given.join(', ')})` : `public.${name}`;
  throw new ApiError(
    404,
    'PGRST202',
    `Could not find the function ${signature}${given.length > 0 ? '' : ' without parameters'} in the schema cache`,
    `Searched for the function public.${name} ${given.length > 0 ? `with parameters ${given.join(', ')} or with a single unnamed json/jsonb parameter` : 'without parameters'}, but no matches were found in the schema cache.`,
  );
}
