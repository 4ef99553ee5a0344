import type { Locator } from '@playwright/test';

import { openThread, threadOf } from './support/chat';
import { arrangeTrade, createParty } from './support/deal-calls';
import { Editor } from './support/editor';
import { logIn } from './support/people';
import { drawing, fileOf, QUARTERS } from './support/photo-files';
import { expect, test } from './support/test';

const photo = (width: number) => fileOf(drawing(width, 100, QUARTERS));

/** The widths of the stored pictures that have loaded, from the top. */
const loadedWidths = (within: Locator) =>
  within
    .locator('img[src^="http"]')
    .evaluateAll((images: HTMLImageElement[]) =>
      images
        .sort((a, b) => a.getBoundingClientRect().top - b.getBoundingClientRect().top)
        .map(({ naturalWidth }) => naturalWidth),
    );

test('photos arrive in the order of the strip, and only for the two', async ({
  page,
  browser,
  preview,
}) => {
  const { buyer, seller, conversationId } = await arrangeTrade(preview);
  const sender = await openThread(page, buyer, conversationId);
  await sender.attachPhotos(...(await Promise.all([200, 300, 400, 500].map(photo))));
  await expect(page.getByText('4/6')).toBeVisible();
  await page.getByRole('button', { name: 'Mover después' }).click();
  await page.getByRole('button', { name: 'Foto 3' }).click();
  await page.getByRole('button', { name: 'Quitar foto' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Enviar', exact: true }).click();
  await expect
    .poll(() => loadedWidths(sender.photos), { timeout: 30_000 })
    .toEqual([300, 200, 500]);
  const rows = await preview.sql<{ path: string }>(
    'select image_storage_path as path from messages where conversation_id = $1 order by created_at',
    conversationId,
  );

  // The receiver's first addresses have expired.
  const other = await browser.newPage();
  let isExpired = true;
  await other.route('**/sign-message-image-download', async (route) => {
    if (route.request().method() !== 'POST' || !isExpired) return route.continue();
    isExpired = false;
    const response = await route.fetch();
    await route.fulfill({
      response,
      body: (await response.text()).replaceAll('token=', 'token=x'),
    });
  });
  const receiver = await openThread(other, seller, conversationId);
  await expect.poll(() => loadedWidths(receiver.photos)).toEqual([300, 200, 500]);
  const second = rows[1]!.path;
  await receiver.photos.filter({ has: other.locator(`img[src*="${second}"]`) }).click();
  await expect(other.getByRole('dialog')).toContainText('2 de 3');

  // He looks on, and is left where he is when one more arrives.
  await other.keyboard.press('ArrowLeft');
  await expect(other.getByRole('dialog')).toContainText('1 de 3');
  await sender.attachPhotos(await photo(600));
  await page.getByRole('dialog').getByRole('button', { name: 'Enviar', exact: true }).click();
  await expect(other.getByRole('dialog')).toContainText('1 de 4');
  await other.close();

  const paths = rows.map(({ path }) => path);
  const { device: stranger } = await createParty(preview, 'Extraña');
  const asking = { conversation_id: conversationId, paths };
  await expect(
    stranger.call('POST', '/functions/v1/sign-message-image-download', asking),
  ).rejects.toThrow('not_allowed');
  const open = await fetch(
    `${preview.backend.url}/storage/v1/object/public/chat-images/${paths[0]}`,
  );
  expect(open.ok).toBe(false);
});

test('an edited photo that failed is still there to be sent after leaving', async ({
  page,
  preview,
}) => {
  const { buyer, conversationId } = await arrangeTrade(preview);
  const thread = await openThread(page, buyer, conversationId);
  await thread.attachPhotos(await photo(300));
  await page.getByRole('button', { name: 'Editar foto' }).click();
  const editor = new Editor(page);
  await editor.settled();
  await editor.choose('crop');
  await editor.press('rotate');
  await editor.confirm();
  await page.getByTestId('image-cropper-save').click();
  await expect(editor.canvas).toHaveCount(0);

  await page.context().setOffline(true);
  await page.getByRole('dialog').getByRole('button', { name: 'Enviar', exact: true }).click();
  await expect(page.getByText('No se pudo enviar la imagen. Inténtalo de nuevo.')).toBeVisible();
  await page.context().setOffline(false);
  await page.getByRole('button', { name: 'Volver' }).click();
  await page.getByRole('button').filter({ hasText: 'Sofía Vega' }).click();
  await thread.retry.click();
  await expect.poll(() => loadedWidths(thread.photos), { timeout: 30_000 }).toEqual([100]);
});

test('what is done to a photo beside the list of chats outlasts a turned tablet', async ({
  page,
  preview,
}) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  const { buyer } = await arrangeTrade(preview);
  await logIn(page, buyer);
  await page.goto('/chats');
  await page.getByRole('button').filter({ hasText: 'Sofía Vega' }).click();
  const thread = threadOf(page);
  await thread.attachPhotos(await photo(300));
  await page.getByRole('button', { name: 'Editar foto' }).click();
  const editor = new Editor(page);
  await editor.settled();
  await editor.choose('crop');
  await editor.press('rotate');
  await editor.confirm();
  await page.setViewportSize({ width: 800, height: 1280 });
  await editor.settled();
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.getByTestId('image-cropper-save').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Enviar', exact: true }).click();
  await expect.poll(() => loadedWidths(thread.photos), { timeout: 30_000 }).toEqual([100]);
});
