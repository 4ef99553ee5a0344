import type { PGlite, Transaction } from '@electric-sql/pglite';

export type Row = Record<string, any>;

/** Statements with the rights of one person, as the app sends them. */
export function actAs(db: PGlite, id: string) {
  const act = <T>(run: (tx: Transaction) => Promise<T>) =>
    db.transaction(async (tx) => {
      const claims = { role: 'authenticated', sub: id };
      await tx.query(
        `select set_config('role', 'authenticated', true), set_config('request.jwt.claims', $1, true)`,
        [JSON.stringify(claims)],
      );
      return run(tx);
    });
  const rows = (text: string, values: unknown[] = []) =>
    act(async (tx) => (await tx.query<Row>(text, values)).rows);
  return {
    id,
    rows,
    /** The single value that a procedure answers. */
    call: async (name: string, values: Row = {}) => {
      const names = Object.keys(values);
      const list = names.map((key, index) => `${key} => $${index + 1}`).join(', ');
      return (await rows(`select public.${name}(${list})`, Object.values(values)))[0]![name];
    },
    insert: (table: string, row: Row) => {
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
