const STORAGE_KEY = 'brivola-presence-client-id';
const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i;

/** A random UUID, also on pages served without encryption, where the browser makes none. */
function createUuid(): string {
  if (typeof crypto.randomUUID === 'function') return crypto.randomUUID();
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  bytes[6] = (bytes[6]! & 0x0f) | 0x40;
  bytes[8] = (bytes[8]! & 0x3f) | 0x80;
  const digits = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

/** Tells this tab from the person's other tabs and devices; a reload keeps it. */
export function readClientId(): string {
  try {
    const stored = sessionStorage.getItem(STORAGE_KEY);
    if (stored && UUID.test(stored)) return stored;
  } catch {
    return createUuid();
  }
  const created = createUuid();
  try {
    sessionStorage.setItem(STORAGE_KEY, created);
  } catch {
    // A private window may refuse; the id then lasts until the reload.
  }
  return created;
}
