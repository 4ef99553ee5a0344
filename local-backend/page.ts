export const escapeHtml = (text: string) =>
  text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);

const style = `
  :root { color-scheme: light dark; --line: #8884; --accent: #b4532a; }
  body { margin: 0 auto; max-width: 640px; padding: 32px 20px; font: 16px/1.5 system-ui, sans-serif; }
  h1 { font-size: 24px; margin: 0 0 4px; }
  p { margin: 0 0 12px; }
  small, .quiet { color: #888; }
  a { color: var(--accent); }
  article { border-top: 1px solid var(--line); padding: 20px 0; }
  pre { font: inherit; white-space: pre-wrap; margin: 12px 0; overflow-wrap: anywhere; }
  strong.code { font: 600 28px/1.3 ui-monospace, monospace; letter-spacing: 4px; }
  input, button { font: inherit; box-sizing: border-box; padding: 10px 14px; border-radius: 10px; border: 1px solid var(--line); }
  label { display: block; margin: 0 0 12px; }
  label input { display: block; width: 100%; margin-top: 4px; }
  button.main { background: var(--accent); border-color: var(--accent); color: white; }
`;

/** A page for people who develop or test; `body` is HTML. */
export function page(title: string, body: string): Response {
  return new Response(
    `<!doctype html><html lang="es"><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escapeHtml(title)}</title><style>${style}</style><body>${body}</body></html>`,
    { headers: { 'content-type': 'text/html; charset=utf-8' } },
  );
}
