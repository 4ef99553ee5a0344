import type { Page, WebSocketRoute } from '@playwright/test';

import type { Preview } from '../../scripts/preview';

import type { Party } from './deal-calls';
import type { PhotoFile } from './editor';
import { logIn } from './people';

/** A thread, worked as a person does it. */
export function threadOf(page: Page) {
  const list = page.getByTestId('message-list').filter({ visible: true });
  const input = page.getByPlaceholder('Escribe un mensaje…').filter({ visible: true });
  const texts = list.getByTestId('message-text');

  async function say(text: string) {
    await input.fill(text);
    await input.press('Enter');
  }

  /** Moves the list and waits until it has been drawn there. Answers whether it could move. */
  const scrollBy = (distance: number) =>
    list.evaluate(async ({ firstElementChild }, pixels) => {
      const scroller = firstElementChild!;
      const before = scroller.scrollTop;
      scroller.dispatchEvent(new WheelEvent('wheel', { deltaY: pixels, bubbles: true }));
      scroller.scrollTop += pixels;
      const hasMoved = scroller.scrollTop !== before;
      for (let frame = 0; frame < 6; frame++) await new Promise(requestAnimationFrame);
      return hasMoved;
    }, distance);

  /** The texts in view from the top, each with its place. */
  const inView = () =>
    list.evaluate((box) => {
      const { top, bottom } = box.getBoundingClientRect();
      return Array.from(box.querySelectorAll('[data-testid="message-text"]'))
        .map((each) => ({ text: each.textContent, y: each.getBoundingClientRect().top }))
        .filter(({ y }) => y >= top && y < bottom)
        .sort((a, b) => a.y - b.y);
    });

  async function attachPhotos(...photos: PhotoFile[]) {
    await page.getByRole('button', { name: 'Adjuntar' }).click();
    const [chooser] = await Promise.all([
      page.waitForEvent('filechooser'),
      page.getByRole('button', { name: 'Enviar imagen' }).click(),
    ]);
    await chooser.setFiles(photos);
  }

  return {
    list,
    input,
    texts,
    say,
    scrollBy,
    inView,
    attachPhotos,
    text: (text: string) => list.getByText(text, { exact: true }),
    retry: list.getByRole('button', { name: 'Reintentar' }),
    sending: list.getByText('Enviando…'),
    photos: list.getByRole('button', { name: 'Abrir visor de imágenes' }),
  };
}

export async function openThread(page: Page, person: Party, conversationId: string) {
  await logIn(page, person);
  await page.goto(`/chat/${conversationId}`);
  const thread = threadOf(page);
  await thread.input.waitFor();
  return thread;
}

export const writeAs = ({ id, device }: Party, conversationId: string, body: string) =>
  device.call('POST', '/rest/v1/messages', {
    conversation_id: conversationId,
    sender_id: id,
    kind: 'text',
    body,
  });

/** A past of "Mensaje 1" and so on up to a minute ago, from both sides and of several lengths. */
export const addHistory = ({ sql }: Preview, conversationId: string, count: number) =>
  sql(
    `insert into messages (conversation_id, sender_id, kind, body, created_at)
     select id, case when n % 5 < 2 then buyer_id else seller_id end, 'text',
       'Mensaje ' || n || repeat(' y algo más', case when n % 7 = 3 then n % 9 else 0 end),
       now() - make_interval(mins => $2::int - n + 1)
     from conversations, generate_series(1, $2::int) as n where id = $1 order by n`,
    conversationId,
    count,
  );

/** Call before the page loads. The browser's offline mode alone lets an open socket live on. */
export async function controlConnection(page: Page) {
  let isUp = true;
  const sockets: WebSocketRoute[] = [];
  await page.routeWebSocket(/realtime/, (socket) => {
    if (isUp) sockets.push(socket, socket.connectToServer());
    else void socket.close({ code: 4000 });
  });
  return async (up: boolean) => {
    isUp = up;
    if (!up) for (const socket of sockets.splice(0)) await socket.close({ code: 4000 });
    await page.context().setOffline(!up);
  };
}
