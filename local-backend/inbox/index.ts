import type { Backend } from '../http';
import { json } from '../http';
import { escapeHtml, page } from '../page';

type Message = {
  to: string;
  subject: string;
  text: string;
  code: string | null;
  link: string | null;
  sentAt: Date;
};

/** Everything that was sent to an address or number (to everybody without `to`), newest first. */
export async function handleInbox(request: Request, backend: Backend): Promise<Response> {
  const to = new URL(request.url).searchParams.get('to')?.trim().toLowerCase() ?? '';
  // A plus sign in an address bar reads as a space, so numbers are compared without it.
  const wanted = to.includes('@') ? to : to.replace(/\D/g, '');
  const { rows } = await backend.db.query<Message>(
    `select sent_to as to, subject, body as text, code, link, sent_at as "sentAt"
     from inbox.messages
     where $1 = '' or sent_to = $1 or sent_to = '+' || $1
     order by id desc limit 200`,
    [wanted],
  );
  return request.headers.get('accept')?.includes('text/html') ? showInbox(rows, to) : json(rows);
}

function showInbox(messages: Message[], to: string): Response {
  const articles = messages.map(
    ({ to, subject, text, code, link, sentAt }) => `<article>
  <small>${escapeHtml(to)} · ${sentAt.toLocaleTimeString('es-MX')}</small>
  <div><b>${escapeHtml(subject)}</b></div>
  ${code ? `<strong class="code">${escapeHtml(code)}</strong>` : ''}
  <pre>${escapeHtml(text)}</pre>
  ${link ? `<a href="${escapeHtml(link)}">Abrir el enlace del correo</a>` : ''}
</article>`,
  );
  return page(
    'Buzón local',
    `<h1>Buzón local</h1>
<p class="quiet">Aquí llegan los correos y mensajes de texto que manda la app.</p>
<form><label>Correo o teléfono <input name="to" value="${escapeHtml(to)}" placeholder="Todos"></label></form>
${articles.join('\n') || '<p>Todavía no hay mensajes.</p>'}`,
  );
}
