/** Loaded once for the running app; a failed attempt is repeated by the next caller. */
export function loadOnce<Value>(load: () => Promise<Value>) {
  let loading: Promise<Value> | null = null;
  return () =>
    (loading ??= load().catch((error: unknown) => {
      loading = null;
      throw error;
    }));
}
