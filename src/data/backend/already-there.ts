export const isUniqueViolation = (error: unknown) =>
  (error as { code?: string } | null | undefined)?.code === '23505';

/** For inserts whose row may be there already, perhaps from another device: that counts as written. */
export function throwUnlessAlreadyThere(error: { code: string } | null) {
  if (error && !isUniqueViolation(error)) throw error;
}
