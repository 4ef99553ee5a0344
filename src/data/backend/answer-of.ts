type Reply<Answer> = PromiseLike<
  { data: Answer; error: null } | { data: null; error: { code: string } }
>;

/**
 * What a write answers. A refusal has a code; without one, perhaps only the answer was lost. `again`
 * finds that out: the same call where it may be repeated, or else a read of what it leaves behind.
 * That read also tells when what is refused was done before, perhaps on another device.
 */
export async function answerOf<Answer>(
  write: () => Reply<Answer>,
  again: () => Reply<Answer> = write,
): Promise<Answer> {
  const first = await write();
  if (!first.error) return first.data;
  const isRefused = Boolean(first.error.code);
  if (isRefused && again === write) throw first.error;
  const { data, error } = await again();
  if (error) throw isRefused ? first.error : error;
  return data;
}
