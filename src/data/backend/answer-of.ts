type Reply<Answer> = PromiseLike<
  { data: Answer; error: null } | { data: null; error: { code: string } }
>;

/**
 * What a write answers. A refusal has a code; without one, perhaps only the answer was lost. `again`
 * finds that out: the same call where it may be repeated, or else a read of what it leaves behind.
 */
export async function answerOf<Answer>(
  write: () => Reply<Answer>,
  again: () => Reply<Answer> = write,
): Promise<Answer> {
  const first = await write();
  const { data, error } = first.error && !first.error.code ? await again() : first;
  if (error) throw error;
  return data;
}
