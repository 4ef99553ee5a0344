import { answerOf } from './answer-of';

export const isUniqueViolation = (error: unknown) =>
  (error as { code?: string } | null | undefined)?.code === '23505';

/** For inserts whose row may be there already, perhaps from another device: that counts as written. */
export async function ensureThere(insert: Parameters<typeof answerOf>[0]) {
  await answerOf(insert).catch((error: unknown) => {
    if (!isUniqueViolation(error)) throw error;
  });
}
