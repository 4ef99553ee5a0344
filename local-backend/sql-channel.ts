import type { ChildProcess } from 'node:child_process';

import type { Backend } from './http';

type Statement = { id: number; text: string; values: unknown[] };
type Answer<Row> = { id?: number; rows: Row[]; error?: string };

let statements = 0;

/** Lets the process that started this backend, and no other, send it SQL. */
export function answerSql({ db }: Pick<Backend, 'db'>) {
  process.on('message', ({ id, text, values }: Statement) =>
    db.query(text, values).then(
      ({ rows }) => process.send?.({ id, rows }),
      (error: Error) => process.send?.({ id, error: error.message }),
    ),
  );
}

/** Runs SQL in a backend's process, past all row rules. */
export function sendSql<Row>(backend: ChildProcess, text: string, values: unknown[]) {
  const id = ++statements;
  return new Promise<Row[]>((resolve, reject) => {
    backend.on('message', function hear(answer: Answer<Row>) {
      if (answer.id !== id) return;
      backend.off('message', hear);
      if (answer.error) reject(new Error(answer.error));
      else resolve(answer.rows);
    });
    backend.send({ id, text, values });
  });
}
