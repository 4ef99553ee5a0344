import { reportMessage } from '@/data/crash-reports';

const REMEMBERED_FAILURES = 100;
const reported = new Set<string>();

/** Names a photo's source without what may be secret: signatures, people's data, image bytes. */
function safeSourceLabel(address: string): string {
  if (address.startsWith('data:')) return 'data-uri';
  if (/^(file|content):/.test(address)) return 'local-uri';
  try {
    const { protocol, host, pathname } = new URL(address);
    return `${protocol}//${host}${pathname}`;
  } catch {
    return (address.split(/[?#]/)[0] ?? '').slice(0, 200);
  }
}

/** Loaders quote the address in their errors, and a signed one must not leave the device. */
const safeErrorText = (error: string) =>
  error
    .replace(/\b(?:data:|[a-z][a-z0-9+.-]*:\/\/)[^\s"'<>]+/gi, safeSourceLabel)
    .replace(/\?[^\s"'<>]*=[^\s"'<>]*/g, '');

/** Tells the crash reporter about a photo that could not be shown, once for each reason. */
export function reportPhotoFailure(
  address: string,
  error: string,
  sourceKind: 'public-storage' | 'uri',
): void {
  const source = safeSourceLabel(address);
  const safeError = safeErrorText(error);
  const key = `${source}:${safeError}`;
  if (reported.has(key)) return;
  const [oldest] = reported;
  if (reported.size >= REMEMBERED_FAILURES && oldest !== undefined) reported.delete(oldest);
  reported.add(key);
  reportMessage('Photo failed to load after retries', {
    level: 'warning',
    tags: { component: 'Photo', sourceKind },
    extra: { source, error: safeError },
  });
}
