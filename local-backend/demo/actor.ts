import type { PGlite } from '@electric-sql/pglite';

export type Row = Record<string, unknown>;

/** Statements with the rights of one person, as the app sends them. */
export function actAs(db: PGlite, id: string) {
  const rows = <T = Row>(text: string, values: unknown[] = []) =>
    db.transaction(async (tx) => {
      await tx.query(
        `select set_config('role', 'authenticated', true), set_config('request.jwt.claims', $1, true)`,
        [JSON.stringify({ role: 'authenticated', sub: id })],
      );
      return (await tx.query<T>(text, values)).rows;
    });

  return {
    id,
    rows,
    /** The id in the first row of an answer. */
    async findId(text: string, values: unknown[] = []) {
      const [row] = await rows<{ id: string }>(text, values);
      if (!row) throw new Error(`Nothing was found by: ${text}`);
      return row.id;
    },
    call(procedure: string, values: Row = {}) {
      const list = Object.keys(values).map((name, index) => `${name} => $${index + 1}`);
      return rows(`select public.${procedure}(${list.join(', ')})`, Object.values(values));
    },
    insert(table: string, row: Row) {
      const names = Object.keys(row);
      const places = names.map((_, index) => `$${index + 1}`);
      return rows(
        `insert into public.${table} (${names.join(', ')}) values (${places.join(', ')})`,
        Object.values(row),
      );
    },
  };
}

export type Actor = ReturnType<typeof actAs>;
