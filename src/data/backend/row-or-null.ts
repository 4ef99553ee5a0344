import type { PostgrestError } from '@supabase/supabase-js';

/** An id that was cut short, or was never one, names no row. */
const MALFORMED_ID = '22P02';

/** What an address names, or null when that isn't there or isn't for this reader. */
export async function rowOrNull<Row>(
  read: PromiseLike<{ data: Row; error: PostgrestError | null }>,
): Promise<Row | null> {
  const { data, error } = await read;
  if (error && error.code !== MALFORMED_ID) throw error;
  return data;
}
