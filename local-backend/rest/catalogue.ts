import type { PGlite } from '@electric-sql/pglite';

export type Table = {
  name: string;
  /** Column names with their SQL types. */
  columns: Record<string, string>;
  /** The column sets that are unique, the primary key first. */
  keys: string[][];
};

export type ForeignKey = {
  name: string;
  table: string;
  columns: string[];
  target: string;
  targetColumns: string[];
};

export type Procedure = {
  name: string;
  parameters: { name: string; type: string; required: boolean }[];
  isVolatile: boolean;
  isSet: boolean;
  returns: 'nothing' | 'value' | 'row';
};

export type Catalogue = {
  tables: Map<string, Table>;
  foreignKeys: ForeignKey[];
  procedures: Map<string, Procedure>;
};

const TABLES = `
  select c.relname as name,
    (select json_object_agg(a.attname, format_type(a.atttypid, a.atttypmod) order by a.attnum)
       from pg_attribute a
      where a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped) as columns,
    (select coalesce(json_agg(k.names), '[]') from (
       select (select json_agg(a.attname order by a.attnum) from pg_attribute a
                where a.attrelid = c.oid and a.attnum = any(o.conkey)) as names
         from pg_constraint o
        where o.conrelid = c.oid and o.contype in ('p', 'u')
        order by o.contype, o.conname) k) as keys
  from pg_class c
  where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v', 'p', 'm')`;

const FOREIGN_KEYS = `
  select o.conname as name, s.relname as "table", t.relname as target,
    (select json_agg(a.attname order by k.position)
       from unnest(o.conkey) with ordinality k(number, position)
       join pg_attribute a on a.attrelid = o.conrelid and a.attnum = k.number) as columns,
    (select json_agg(a.attname order by k.position)
       from unnest(o.confkey) with ordinality k(number, position)
       join pg_attribute a on a.attrelid = o.confrelid and a.attnum = k.number) as "targetColumns"
  from pg_constraint o
  join pg_class s on s.oid = o.conrelid
  join pg_class t on t.oid = o.confrelid
  where o.contype = 'f'
    and s.relnamespace = 'public'::regnamespace
    and t.relnamespace = 'public'::regnamespace`;

const PROCEDURES = `
  select p.proname as name,
    (select coalesce(json_agg(json_build_object(
        'name', p.proargnames[n],
        'type', format_type(p.proargtypes[n - 1], null),
        'required', n <= p.pronargs - p.pronargdefaults) order by n), '[]')
       from generate_series(1, p.pronargs) n) as parameters,
    p.provolatile = 'v' as "isVolatile",
    p.proretset as "isSet",
    case
      when p.prorettype = 'void'::regtype then 'nothing'
      when t.typtype = 'c' or p.prorettype = 'record'::regtype
        or p.proargmodes::text[] && '{t,b,o}' then 'row'
      else 'value'
    end as returns
  from pg_proc p
  join pg_type t on t.oid = p.prorettype
  where p.pronamespace = 'public'::regnamespace
    and p.prokind = 'f' and p.prorettype <> 'trigger'::regtype`;

const catalogues = new WeakMap<PGlite, Promise<Catalogue>>();

/** What the schema "public" holds, read once for each database. */
export function readCatalogue(db: PGlite): Promise<Catalogue> {
  const known = catalogues.get(db) ?? read(db);
  catalogues.set(db, known);
  return known;
}

async function read(db: PGlite): Promise<Catalogue> {
  const tables = await db.query<Table>(TABLES);
  const foreignKeys = await db.query<ForeignKey>(FOREIGN_KEYS);
  const procedures = await db.query<Procedure>(PROCEDURES);
  return {
    tables: new Map(tables.rows.map((table) => [table.name, table])),
    foreignKeys: foreignKeys.rows,
    procedures: new Map(procedures.rows.map((procedure) => [procedure.name, procedure])),
  };
}

/** Only for names that come from the catalogue. */
export const quoted = (name: string) => `"${name.replaceAll('"', '""')}"`;
