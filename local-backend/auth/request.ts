import type { Backend } from '../http';
import { authConfig } from './config';

export type AuthRequest = {
  request: Request;
  url: URL;
  body: Record<string, unknown>;
  backend: Backend;
};

export const optionalText = (value: unknown) => (typeof value === 'string' && value ? value : null);

/** Where a link may lead: the app's own addresses, else its site. */
export function redirectTarget({ url, backend }: AuthRequest, wanted: string | null): URL {
  const site = new URL(authConfig.siteUrl);
  if (!wanted || !URL.canParse(wanted)) return site;
  const target = new URL(wanted);
  const ownHosts = [site, url, new URL(backend.url)].map((own) => own.hostname);
  const isOwn = /^https?:$/.test(target.protocol) && ownHosts.includes(target.hostname);
  return isOwn ? target : site;
}

export function redirect(target: URL, parameters: Record<string, string>): Response {
  for (const [name, value] of Object.entries(parameters)) target.searchParams.set(name, value);
  return new Response(null, { status: 303, headers: { location: target.href } });
}
