import type { Page } from '@playwright/test';

import type { Preview } from '../scripts/preview';

import { threadOf, writeAs } from './support/chat';
import { arrangeTrade, callAs } from './support/deal-calls';
import { Editor } from './support/editor';
import { openDevice, publishAs } from './support/feed-listings';
import { nextFrames } from './support/gallery';
import { watchFeeds } from './support/live-feeds';
import { boxOf, button } from './support/locators';
import { createPerson, logIn } from './support/people';
import { smallPhoto } from './support/selling';
import { expect, test } from './support/test';

/** A banner's time runs out when the journey calls `endBanner`, however slow the machine is. */
function holdBannerTime() {
  const LIFE_MS = 4500;
  const now = Date.now();
  const startTimer = window.setTimeout;
  Date.now = () => now;
  window.setTimeout = ((task: () => void, ms?: number) => {
    if (ms !== LIFE_MS) return startTimer(task, ms);
    Object.assign(window, { endBanner: task });
    return 0;
  }) as typeof setTimeout;
}

/** Logs a seller in and waits until the backend has confirmed both live feeds. */
async function meetSeller(page: Page, preview: Preview) {
  const person = await createPerson(preview);
  const seller = await openDevice(preview.backend, person);
  const buyer = await openDevice(preview.backend, await createPerson(preview));
  const listing = await publishAs(preview.backend, seller, { title: 'Silla de pino' });
  const conversationId = await buyer.call<string>(
    'POST',
    '/rest/v1/rpc/get_or_create_conversation',
    { p_listing_id: listing.id },
  );

  const untilListening = watchFeeds(page);
  await page.addInitScript(holdBannerTime);
  await logIn(page, person);
  await untilListening('message-banners', 'notifications:');

  return {
    buyer,
    conversationId,
    write: (body: string) =>
      buyer.call('POST', '/rest/v1/messages', {
        conversation_id: conversationId,
        sender_id: buyer.userId,
        kind: 'text',
        body,
      }),
    follow: () =>
      buyer.call('POST', '/rest/v1/user_follows', {
        follower_id: buyer.userId,
        following_id: seller.userId,
      }),
  };
}

const banner = (page: Page) => page.getByTestId('notification-banner-runtime').getByRole('button');

test('a message counts on the chats tab, and its banner comes and goes', async ({
  page,
  preview,
}) => {
  const { write } = await meetSeller(page, preview);
  await write('¿Sigue disponible?');
  await expect(banner(page)).toContainText('¿Sigue disponible?');
  await expect(page.getByRole('tab', { name: 'Chats, 1 sin leer' })).toBeVisible();
  await page.waitForFunction('window.endBanner');
  await page.evaluate('endBanner()');
  await expect(banner(page)).toHaveCount(0);

  await write('¿Hola?');
  await expect(page.getByRole('tab', { name: 'Chats, 2 sin leer' })).toBeVisible();
});

test('a banner is swiped away or opens its chat', async ({ page, preview }) => {
  const { write, conversationId } = await meetSeller(page, preview);
  await write('Hola');
  await expect(banner(page)).toHaveCSS('opacity', '1');
  await banner(page).hover({ position: { x: 60, y: 30 } });
  await page.mouse.down();
  await page.mouse.move(400, 45, { steps: 10 });
  await page.mouse.up();
  await expect(banner(page)).toHaveCount(0);
  await expect(page).toHaveURL('/profile');

  await write('¿Me la apartas?');
  await banner(page).filter({ hasText: '¿Me la apartas?' }).click();
  await expect(page).toHaveURL(`/chat/${conversationId}`);
  await expect(banner(page)).toHaveCount(0);
});

test('a banner goes when its chat is opened by another way', async ({ page, preview }) => {
  const { write } = await meetSeller(page, preview);
  await page.getByRole('tab', { name: 'Chats' }).click();
  for (const width of [1280, 412]) {
    await page.setViewportSize({ width, height: 860 });
    await write(`Hola ${width}`);
    await expect(banner(page)).toContainText(`Hola ${width}`);
    await page.locator('button[aria-current]').click();
    await expect(threadOf(page).text(`Hola ${width}`)).toBeVisible();
    await expect(banner(page)).toHaveCount(0);
  }
});

test('a chat that a banner opened leads back to a half-filled form, which asks nothing', async ({
  page,
  preview,
}) => {
  const { write, conversationId } = await meetSeller(page, preview);
  await button(page, 'Publicar').click();
  const title = page.getByRole('textbox', { name: 'Título' });
  await title.fill('Silla');
  await write('Hola');
  await banner(page).click();
  await expect(page).toHaveURL(`/chat/${conversationId}`);
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page).toHaveURL('/listing/new');
  await nextFrames(page, 10);
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(title).toHaveValue('Silla');

  const editor = new Editor(page);
  await editor.open(await smallPhoto());
  await write('¿Sigues ahí?');
  await banner(page).filter({ hasText: '¿Sigues ahí?' }).click();
  await expect(page).toHaveURL(`/chat/${conversationId}`);
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page).toHaveURL('/listing/new');
  await editor.done();
});

test.describe('with a finger', () => {
  test.use({ hasTouch: true });

  test('a double tap on a banner presses nothing below it', async ({ page, preview }) => {
    const { write, conversationId } = await meetSeller(page, preview);
    // The second time the chat's screen is there at once, with its back button under the finger.
    for (const text of ['Hola', '¿Sigues ahí?']) {
      await write(text);
      const card = banner(page).filter({ hasText: text });
      await card.tap({ trial: true });
      const { x, y } = await boxOf(card);
      await page.touchscreen.tap(x + 18, y + 24);
      await card.waitFor({ state: 'detached' });
      await page.touchscreen.tap(x + 18, y + 24);
      await nextFrames(page, 10);
      await expect(page).toHaveURL(`/chat/${conversationId}`);
      await page.getByRole('button', { name: 'Volver' }).tap();
      await expect(page).toHaveURL('/profile');
    }
  });
});

test('a tapped banner opens its chat in front of what is open, which waits as it was', async ({
  page,
  preview,
}) => {
  const { write, conversationId } = await meetSeller(page, preview);
  const sheet = page.getByRole('dialog', { name: 'Ubicación' });
  await page.getByRole('tab', { name: 'Cerca' }).click();
  await button(page, /^Ubicación: /).click();
  await sheet.getByRole('textbox').fill('Pueb');

  await write('¿Me la apartas?');
  await banner(page).click();
  await expect(page).toHaveURL(`/chat/${conversationId}`);
  await expect(sheet).toHaveCount(0);
  await page.keyboard.press('Escape');
  await threadOf(page).say('Claro');
  await expect(threadOf(page).text('Claro')).toBeVisible();

  await page.goBack();
  await expect(sheet.getByRole('textbox')).toHaveValue('Pueb');
  await button(sheet, /^Puebla/)
    .first()
    .click();
  await expect(button(page, 'Ubicación: Puebla')).toBeVisible();
});

test("the header's counts follow, and a tapped banner is read", async ({ page, preview }) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  const { buyer, write, follow } = await meetSeller(page, preview);
  const bell = page.getByRole('banner').getByRole('button', { name: 'Notificaciones' });

  await follow();
  await expect(bell).toContainText('1');
  await expect(banner(page)).toContainText('empezó a seguirte');
  await banner(page).click();
  await expect(page).toHaveURL(`/user/${buyer.userId}`);
  await expect(bell).not.toContainText('1');

  await write('Hola');
  await expect(page.getByRole('banner').getByRole('button', { name: 'Chats' })).toContainText('1');
});

test('a page follows the news about what it shows', async ({ page, preview }) => {
  const person = await createPerson(preview);
  const seller = await openDevice(preview.backend, await createPerson(preview));
  const { id } = await publishAs(preview.backend, seller, { title: 'Banco', priceMxn: 450 });
  const tell = (type: string) =>
    preview.sql(
      `insert into notifications (user_id, type, listing_id, params)
       values ($1, $2, $3, '{"amount": 380}')`,
      person.id,
      type,
      id,
    );
  async function open(address: string) {
    const untilListening = watchFeeds(page);
    await page.goto(address);
    await untilListening('notifications:');
  }
  await logIn(page, person);

  await open(`/listing/${id}`);
  await expect(page.getByText('$450').first()).toBeVisible();
  await preview.sql('update listings set price_mxn = 380 where id = $1', id);
  await tell('price_drop');
  await expect(page.getByText('$380').first()).toBeVisible();

  await open('/account-status');
  await expect(page.getByText('Todo en orden')).toBeVisible();
  await preview.sql('insert into private.suspensions (user_id) values ($1)', person.id);
  await tell('account_suspended');
  await expect(page.getByText('Todo en orden')).toBeHidden();
});

for (const { role, before, after } of [
  {
    role: 'buyer',
    before: 'Acordando la entrega',
    after: 'Confirma que recibiste el artículo',
  },
  {
    role: 'seller',
    before: 'Marca la entrega cuando se realice',
    after: 'Esperando confirmación del comprador',
  },
] as const) {
  test(`a ${role}'s trades follow what the seller does on a phone`, async ({ page, preview }) => {
    const trade = await arrangeTrade(preview);
    await trade.agree();
    await logIn(page, trade[role]);
    const untilListening = watchFeeds(page);
    await page.goto(`/transactions?role=${role}`);
    await untilListening('message-banners');
    await expect(page.getByText(before)).toBeVisible();
    await trade.onHandoff(trade.seller, 'mark_handoff_delivered');
    await expect(page.getByText(after)).toBeVisible();
  });
}

test('a chat that is read on the phone leaves the badge of the computer', async ({
  page,
  preview,
}) => {
  const { buyer, seller, conversationId } = await arrangeTrade(preview);
  await writeAs(buyer, conversationId, '¿Sigue?');
  await page.clock.install();
  await logIn(page, seller);
  await expect(page.getByRole('tab', { name: 'Chats, 1 sin leer' })).toBeVisible();
  await callAs(seller, 'mark_conversation_read', { p_conversation_id: conversationId });
  await page.clock.fastForward('01:00');
  await expect(page.getByRole('tab', { name: 'Chats', exact: true })).toBeVisible();
});

test('a completed sale is told once', async ({ page, preview }) => {
  const trade = await arrangeTrade(preview);
  await trade.agree();
  await trade.onHandoff(trade.seller, 'mark_handoff_delivered');
  const untilListening = watchFeeds(page);
  await page.addInitScript(holdBannerTime);
  await logIn(page, trade.seller);
  await untilListening('message-banners', 'notifications:');
  await trade.onHandoff(trade.buyer, 'confirm_handoff_received');
  await expect(banner(page)).toContainText('Silla de pino');
  await writeAs(trade.buyer, trade.conversationId, 'Gracias');
  await page.waitForFunction('window.endBanner');
  await page.evaluate('endBanner()');
  await expect(banner(page)).toContainText('Gracias');
});
