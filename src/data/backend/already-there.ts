const UNIQUE_VIOLATION = '23505';

/** For inserts whose row may be there already, perhaps from another device: that counts as written. */
export function throwUnlessAlreadyThere(error: { code: string } | null) {
  if (error && error.code !== UNIQUE_VIOLATION) throw error;
}
