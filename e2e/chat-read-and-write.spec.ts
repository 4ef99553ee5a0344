import { randomUUID } from 'node:crypto';

import { addHistory, openThread, threadOf, writeAs } from './support/chat';
import { arrangeTrade, createParty } from './support/deal-calls';
import { watchFeeds } from './support/live-feeds';
import { logIn } from './support/people';
import { watchRedraws } from './support/redraws';
import { hold } from './support/requests';
import { expect, test } from './support/test';

test('neither older pages nor new messages move what is being read', async ({ page, preview }) => {
  const { buyer, seller, conversationId, offer } = await arrangeTrade(preview);
  await addHistory(preview, conversationId, 160);
  const untilListening = watchFeeds(page);
  const thread = await openThread(page, seller, conversationId);
  await expect(thread.text('Mensaje 160')).toBeInViewport();
  await untilListening('conv:');

  const letPageIn = await hold(page, /messages\?.*&or=/);
  while (await thread.scrollBy(-500));
  await expect(thread.list.getByRole('progressbar')).toBeVisible();
  const [reading] = await thread.inView();
  expect(reading!.text).toBe('Mensaje 111');
  const shift = async () => (await thread.text(reading!.text).boundingBox())!.y - reading!.y;
  letPageIn();
  await expect(thread.text('Mensaje 110')).toBeAttached();
  await expect.poll(shift).toBeCloseTo(0, -0.5);

  await writeAs(buyer, conversationId, 'Nuevo');
  const reread = page.waitForResponse(/messages\?.*&or=/);
  await offer();
  await reread;
  await thread.scrollBy(0);
  expect(await shift()).toBeCloseTo(0, -0.5);

  const jump = page.getByRole('button', { name: 'Ir al último mensaje' });
  await jump.click();
  await expect(thread.list.getByRole('button', { name: 'Contraofertar' })).toBeInViewport();
  await expect(jump).toHaveCount(0);
  await writeAs(buyer, conversationId, 'Otro');
  await expect(thread.text('Otro')).toBeInViewport();
  const announced = page.locator('[aria-live=assertive]');
  await expect(announced).toHaveText('Bruno Cano: Otro');
  await thread.scrollBy(-1500);
  await thread.say('Mío');
  await expect(thread.text('Mío')).toBeInViewport();
  await expect(thread.sending).toHaveCount(0);
  await expect(announced).toHaveText('Bruno Cano: Otro');
});

test('the list of chats stands where it was left', async ({ page, preview }) => {
  const [seller, buyer] = [
    await createParty(preview, 'Sofía Vega'),
    await createParty(preview, 'Bruno Cano'),
  ];
  for (let number = 1; number <= 9; number++) {
    const { conversationId } = await arrangeTrade(preview, { seller, buyer });
    await writeAs(seller, conversationId, `Cosa ${number}`);
  }
  await page.setViewportSize({ width: 412, height: 600 });
  await logIn(page, buyer);
  await page.getByRole('tab', { name: 'Chats' }).click();
  const row = page.getByRole('button', { name: /Cosa 4/ });
  const height = async () => (await row.boundingBox())?.y;
  await page.getByRole('button', { name: /Cosa 8/ }).hover();
  await page.mouse.wheel(0, 300);
  await expect(row).toBeInViewport();
  await row.click({ trial: true });
  const left = await height();
  const arrow = await page.getByTestId('rail-right').elementHandle();

  await row.click();
  await expect(page).toHaveURL(/\/chat\//);
  await page.goBack();
  await expect.poll(height).toBe(left);
  // Drawn anew, the arrow of the filters would blink.
  expect(await arrow!.evaluate(({ isConnected }) => isConnected)).toBe(true);
});

test('the composer grows, sends on Enter, and redraws nothing else', async ({ page, preview }) => {
  const { buyer, conversationId } = await arrangeTrade(preview);
  await addHistory(preview, conversationId, 3);
  const redrawsOf = await watchRedraws(page);
  const thread = await openThread(page, buyer, conversationId);
  const height = async () => (await thread.input.boundingBox())!.height;

  // The feeds' first catching up may still be redrawing the thread.
  await expect(async () => {
    const redrawn = await redrawsOf(() => thread.input.pressSequentially('a'));
    expect(redrawn.length).toBeGreaterThan(0);
    expect(redrawn.join()).not.toMatch(/Mensaje|Silla/);
  }).toPass();

  await thread.input.fill('  canción ');
  await thread.input.dispatchEvent('keydown', { key: 'Enter', isComposing: true });
  await expect(thread.input).toHaveValue('  canción ');
  await thread.input.press('Enter');
  await expect(thread.text('canción')).toBeVisible();

  await thread.input.fill('w'.repeat(1200));
  await expect.poll(height).toBe(118);
  await page.getByRole('button', { name: 'Enviar', exact: true }).click();
  await expect(thread.input).toBeFocused();
  await expect.poll(height).toBe(36);
  const long = (await thread.text('w'.repeat(1000)).boundingBox())!;
  expect(long.x).toBeGreaterThan(90);
  expect(long.x + long.width).toBeLessThan(412);
});

test('in a wide window each chat keeps its text to itself', async ({ page, preview }) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  const { buyer, seller, conversationId } = await arrangeTrade(preview);
  await arrangeTrade(preview, {
    seller,
    buyer: await createParty(preview, 'Carla Ríos'),
    title: 'Mesa',
  });
  await writeAs(buyer, conversationId, '¿Sigue?');
  await logIn(page, seller);
  await page.goto('/chats');
  const thread = threadOf(page);
  const row = (name: string) => page.locator('button[aria-current]').filter({ hasText: name });

  await expect(page.getByText('Elige una conversación')).toBeVisible();
  await page.getByRole('button', { name: 'No leídos' }).click();
  await expect(row('Carla')).toBeHidden();
  await row('Bruno').click();
  await thread.input.fill('Solo para Bruno');
  await page.setViewportSize({ width: 800, height: 1280 });
  await expect(page.getByRole('tab', { name: 'Chats' })).toBeVisible();
  await page.setViewportSize({ width: 1280, height: 800 });
  await expect(thread.input).toHaveValue('Solo para Bruno');
  await page.getByRole('button', { name: 'Ver todas' }).click();
  await writeAs(buyer, conversationId, 'Paso hoy');
  await expect(thread.text('Paso hoy')).toBeVisible();
  await expect(row('Bruno')).toContainText('Paso hoy');
  await expect(page.getByTestId('notification-banner-runtime').getByRole('button')).toHaveCount(0);

  await page.getByLabel('Buscar conversaciones').and(page.locator('input')).fill('mesa');
  await expect(row('Bruno')).toBeHidden();
  await row('Carla').click();
  await expect(page.getByText('Aún no hay mensajes')).toBeVisible();
  await expect(thread.input).toHaveValue('');
  await expect(page).toHaveURL('/chats');
});

test('a window that is turned there and back in one moment shows its list', async ({
  page,
  preview,
}) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  const { seller } = await arrangeTrade(preview);
  await logIn(page, seller);
  await page.goto('/chats');
  const row = page.locator('button[aria-current]');
  await row.click();
  await threadOf(page).input.waitFor();

  // All in one task of the browser: what is hidden waits for the next, as on a busy machine.
  await page.evaluate(async () => {
    const settle = async () => {
      for (let turn = 0; turn < 50; turn++) await null;
    };
    async function widen(width: number) {
      Object.defineProperty(visualViewport, 'width', { configurable: true, value: width });
      visualViewport!.dispatchEvent(new Event('resize'));
      await settle();
    }
    await widen(800);
    const filters = Array.from(document.querySelectorAll('button')).filter(
      (each) => each.textContent === 'No leídos' && each.offsetParent,
    );
    filters[0]!.click();
    await settle();
    await widen(1280);
  });
  await page.getByRole('button', { name: 'Ver todas' }).click();
  await expect(row).toBeVisible();
});

test('a chat that stays open past midnight calls yesterday by its name', async ({
  page,
  preview,
}) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  const { buyer, seller, conversationId } = await arrangeTrade(preview);
  await writeAs(buyer, conversationId, '¿Sigue?');
  await page.clock.install();
  await logIn(page, seller);
  await page.goto('/chats');
  const row = page.locator('button[aria-current]').filter({ hasText: 'Bruno' });
  await row.click();
  const { list } = threadOf(page);
  await expect(list.getByText('Hoy', { exact: true })).toBeVisible();
  await page.clock.fastForward('24:00:00');
  await expect(list.getByText('Ayer', { exact: true })).toBeVisible();
  await expect(row.getByText('Ayer', { exact: true })).toBeVisible();
});

test('a sender is told why a message was refused, and what is gone', async ({ page, preview }) => {
  const { buyer, seller, listing, conversationId } = await arrangeTrade(preview);
  const thread = await openThread(page, buyer, conversationId);
  const told = page.getByRole('alert').filter({ visible: true });

  await preview.sql(
    'insert into blocked_users (blocker_id, blocked_id) values ($1, $2)',
    seller.id,
    buyer.id,
  );
  await thread.say('Hola');
  await expect(told).toContainText('No puedes enviar mensajes a este usuario.');
  await preview.sql('insert into private.suspensions (user_id) values ($1)', buyer.id);
  await thread.retry.click();
  await expect(told).toContainText('Tu cuenta está suspendida');
  await preview.sql('delete from private.suspensions where user_id = $1', buyer.id);
  await preview.sql('delete from blocked_users where blocker_id = $1', seller.id);
  await thread.retry.click();
  await expect(told).toHaveCount(0);
  await expect(thread.retry.or(thread.sending)).toHaveCount(0);

  await preview.sql(`update listings set status = 'deleted' where id = $1`, listing.id);
  await page.reload();
  await expect(page.getByText('Este anuncio ya no está disponible.')).toBeVisible();
  await expect(thread.text('Hola')).toBeVisible();

  await thread.input.fill('¿Sigues ahí?');
  await preview.sql('delete from auth.users where id = $1', seller.id);
  await page.keyboard.press('Enter');
  await expect(page.getByText('Esta conversación ya no existe')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Bloquear usuario' })).toHaveCount(0);
});

test('nobody loses sight of an unsent message', async ({ page, preview }) => {
  const { buyer, seller, conversationId } = await arrangeTrade(preview);
  const thread = await openThread(page, buyer, conversationId);
  const letGo = await hold(page, /messages\?select=[^&]*$/);
  await thread.say('Voy');
  await page.getByRole('button', { name: 'Volver' }).click();
  await page.context().setOffline(true);
  letGo();
  await expect(page.getByText('No se pudo enviar el mensaje.')).toBeVisible();
  await page.context().setOffline(false);

  const question = page.waitForEvent('dialog');
  await page.evaluate(() => void setTimeout(() => location.reload()));
  await (await question).dismiss();
  await page.getByRole('button').filter({ hasText: 'Sofía Vega' }).click();
  await writeAs(seller, conversationId, '¿Vienes?');
  await expect(thread.texts).toHaveText(['Voy', '¿Vienes?']);
  await thread.input.fill('Sí');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect(thread.input).toBeFocused();
  await thread.retry.click();
  await expect(thread.texts).toHaveText(['¿Vienes?', 'Sí', 'Voy']);
});

test("a guest, a stranger and a senseless address see nothing of anybody's chat", async ({
  page,
  preview,
}) => {
  const { buyer, conversationId } = await arrangeTrade(preview);
  await writeAs(buyer, conversationId, 'Secreto');
  await page.goto(`/chat/${conversationId}`);
  await expect(page.getByText('Inicia sesión para ver esta conversación')).toBeVisible();

  await logIn(page, await createParty(preview, 'Extraña'));
  for (const id of [conversationId, randomUUID(), 'no-es-un-id']) {
    await page.goto(`/chat/${id}`);
    await expect(page.getByText('No pudimos cargar esta sección')).toBeVisible();
    await expect(page.getByText(/Secreto|Bruno|Sofía/)).toHaveCount(0);
  }
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page.getByText('Aún no tienes conversaciones')).toBeVisible();
});

test('a place is sent, and blocking from the thread leads to the chats', async ({
  page,
  preview,
}) => {
  const { buyer, seller, conversationId } = await arrangeTrade(preview);
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation({ latitude: 19.4, longitude: -99.1 });
  const thread = await openThread(page, buyer, conversationId);
  await page.getByRole('button', { name: 'Adjuntar' }).click();
  await page.getByRole('button', { name: 'Enviar ubicación' }).click();
  await page.getByText('Usar mi ubicación actual').click();
  await expect(thread.list.getByRole('button', { name: 'Abrir en mapas' })).toBeVisible();
  const stored = () =>
    preview.sql('select location_lat from messages where conversation_id = $1', conversationId);
  await expect.poll(stored).toEqual([{ location_lat: 19.4 }]);

  const block = page.getByRole('button', { name: 'Bloquear usuario' });
  await block.click();
  await page.getByRole('dialog').getByRole('button', { name: 'Bloquear usuario' }).click();
  await expect(page).toHaveURL('/chats');
  const blocks = await preview.sql('select from blocked_users where blocked_id = $1', seller.id);
  expect(blocks).toHaveLength(1);
});
