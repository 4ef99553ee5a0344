import fs from 'node:fs';
import http from 'node:http';
import path from 'node:path';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.css': 'text/css; charset=utf-8',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.wasm': 'application/wasm',
};

/**
 * Serves a web build; `replace` exchanges texts in its scripts, such as the backend's address, and
 * `policyFor` gives its page a content policy.
 */
export async function serveWeb(
  folder: string,
  replace: (origin: string) => Record<string, string>,
  policyFor?: (page: string) => string,
) {
  const cache = new Map<string, Buffer>();
  let replacements: [string, string][] = [];

  function read(file: string) {
    const known = cache.get(file);
    if (known) return known;
    let body = fs.readFileSync(file);
    if (/\.(js|html)$/.test(file)) {
      let text = body.toString();
      for (const [from, to] of replacements) text = text.replaceAll(from, to);
      body = Buffer.from(text);
    }
    cache.set(file, body);
    return body;
  }

  /** An address that can't be a file's, such as one with a zero byte, is a page's. */
  function findFile(pathname: string) {
    try {
      const wanted = path.join(folder, path.normalize(decodeURIComponent(pathname)));
      return fs.statSync(wanted).isFile() ? wanted : undefined;
    } catch {
      return undefined;
    }
  }

  const server = http.createServer((request, response) => {
    const pathname = request.url!.replace(/[?#].*/, '');
    const found = findFile(pathname);
    if (!found && path.extname(pathname)) return void response.writeHead(404).end();
    const file = found ?? path.join(folder, 'index.html');
    response.writeHead(200, {
      'content-type': TYPES[path.extname(file)] ?? 'application/octet-stream',
      ...(policyFor &&
        file.endsWith('.html') && {
          'content-security-policy': policyFor(read(file).toString()),
        }),
      'cache-control': pathname.startsWith('/_expo/') ? 'max-age=31536000, immutable' : 'no-cache',
    });
    response.end(read(file));
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const address = server.address();
  if (!address || typeof address === 'string') throw new Error('The web server has no port');
  const origin = `http://localhost:${address.port}`;
  replacements = Object.entries(replace(origin));
  return {
    origin,
    stop: () => {
      server.closeAllConnections();
      server.close();
    },
  };
}
