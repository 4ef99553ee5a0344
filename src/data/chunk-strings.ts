/** The strings without repeats, in their order, as lists of at most `size`. */
export function chunkUniqueStrings(strings: readonly string[], size: number): string[][] {
  if (!(size >= 1)) throw new Error('chunk size must be positive');
  const rest = [...new Set(strings)];
  const chunks: string[][] = [];
  while (rest.length > 0) chunks.push(rest.splice(0, size));
  return chunks;
}
