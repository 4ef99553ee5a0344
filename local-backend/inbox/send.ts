import type { Transaction } from '../http';

type Message = { to: string; subject: string; text: string; code?: string; link?: string };

/** Delivers a mail or text message: here that means keeping it for the inbox page. */
export async function sendMessage(tx: Transaction, { to, subject, text, code, link }: Message) {
  await tx.query(
    'insert into inbox.messages (sent_to, subject, body, code, link) values ($1, $2, $3, $4, $5)',
    [to, subject, text, code ?? null, link ?? null],
  );
}
