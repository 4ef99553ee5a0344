/** The project's keys of one use: the new kind, a JSON object by name, before the old one. */
function readKeys(namedKeys: string, oldKey: string): string[] {
  const named: Record<string, string> = JSON.parse(Deno.env.get(namedKeys) || '{}');
  const keys = [named.default, ...Object.values(named), Deno.env.get(oldKey)];
  return keys.filter((key): key is string => Boolean(key));
}

const [publishableKey = ''] = readKeys('SUPABASE_PUBLISHABLE_KEYS', 'SUPABASE_ANON_KEY');
const secretKeys = readKeys('SUPABASE_SECRET_KEYS', 'SUPABASE_SERVICE_ROLE_KEY');
const [secretKey = ''] = secretKeys;

const JSON_BODY = { 'Content-Type': 'application/json' };

export const userHeaders = (token: string) => ({
  ...JSON_BODY,
  apikey: publishableKey,
  Authorization: `Bearer ${token}`,
});

export const serviceHeaders = {
  ...JSON_BODY,
  apikey: secretKey,
  // Only the old kind of key is a token.
  ...(!secretKey.startsWith('sb_') && { Authorization: `Bearer ${secretKey}` }),
};

export function hasSecretKey(request: Request): boolean {
  const given = new TextEncoder().encode(request.headers.get('apikey') ?? '');
  return secretKeys.some((key) => {
    const expected = new TextEncoder().encode(key);
    let difference = given.length ^ expected.length;
    expected.forEach((byte, index) => (difference |= byte ^ (given[index] ?? 0)));
    return difference === 0;
  });
}
