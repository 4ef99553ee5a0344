import type { Page } from '@playwright/test';
import type { CanvasKit } from 'canvaskit-wasm';
import sharp from 'sharp';

import { patience } from '../scripts/machine';

import { arrangeTrade, createParty } from './support/deal-calls';
import { expect, test } from './support/discreet-test';
import { button } from './support/locators';
import { logIn } from './support/people';
import { look } from './support/photo-files';
import { hold } from './support/requests';
import { scanCode } from './support/scan-code';
import { publishPhotos, saveImage, Viewer } from './support/viewer';

const status = (page: Page) => page.getByTestId('share-status');
const card = (page: Page) => page.getByAltText('Vista previa de la tarjeta');

async function openSheet(page: Page, address: string) {
  await page.goto(address);
  await button(page, 'Abrir visor de imágenes').first().waitFor();
  await button(page, 'Compartir').click();
}

async function createCard(page: Page) {
  await button(page, 'Crear tarjeta para compartir').click();
  await card(page).waitFor({ timeout: 60_000 });
}

test('a guest copies the link and sends it through a messenger', async ({
  page,
  context,
  preview,
}) => {
  const { address } = await publishPhotos(preview, ['#00f'], { title: 'Té & pan', priceMxn: 0 });
  const link = preview.app + address;
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await context.route('https://wa.me/**', (route) => route.fulfill({ body: '' }));
  await openSheet(page, address);
  await button(page, 'Copiar enlace').click();
  await expect(status(page)).toHaveText('Copiamos el enlace en tu portapapeles.');
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(link);
  await expect(page.getByText('Enviar a un chat')).toBeHidden();

  await page.evaluate(() => Object.assign(navigator, { share: undefined }));
  await button(page, 'Más…').click();
  await expect(status(page)).toHaveText('No se puede compartir en este navegador.');
  await expect(status(page)).toHaveText('');

  const [messenger] = await Promise.all([
    context.waitForEvent('page'),
    button(page, 'WhatsApp').click(),
  ]);
  await messenger.waitForURL('https://wa.me/**');
  expect(new URL(messenger.url()).searchParams.get('text')).toBe(
    `Té & pan — Gratis en Brivola\n${link}`,
  );
  await messenger.close();
  await expect(page.getByTestId('share-sheet')).toBeHidden();

  await page.evaluate(() => {
    navigator.share = () => Promise.reject(new DOMException('closed', 'AbortError'));
  });
  await button(page, 'Compartir').click();
  await button(page, 'Más…').click();
  await expect(page.getByTestId('share-sheet')).toBeHidden();
});

test('a buyer sends a listing into a chat once, and not behind their back', async ({
  page,
  context,
  preview,
}) => {
  const { buyer, conversationId } = await arrangeTrade(preview);
  const later = await createParty(preview, 'Tomás Peña');
  await arrangeTrade(preview, { buyer, seller: later });
  const { id, address } = await publishPhotos(preview, ['#00f'], { title: 'Mesa de roble' });
  await logIn(page, buyer);
  await openSheet(page, address);
  const chat = page.getByTestId('share-sheet').getByLabel('Sofía Vega');
  await chat.waitFor();
  await context.setOffline(true);
  await chat.click();
  await expect(status(page)).toContainText('No se pudo enviar el anuncio.');
  await context.setOffline(false);

  await chat.evaluate((target: HTMLElement) => [target.click(), target.click()]);
  await expect(status(page)).toHaveText('Enviamos el anuncio a Sofía Vega.');
  const sent = 'select body, shared_listing_id from messages where conversation_id = $1';
  expect(await preview.sql(sent, conversationId)).toEqual([
    { body: 'Mesa de roble', shared_listing_id: id },
  ]);
  // A finger may be on its way to the next one.
  const chats = page.getByTestId('share-sheet').getByLabel(/^(Tomás|Sofía)/);
  await expect(chats).toHaveText([/Tomás/, /Sofía/]);
});

test('chats that come late move nothing in the open sheet', async ({ page, preview }) => {
  const { buyer } = await arrangeTrade(preview);
  const { address } = await publishPhotos(preview, ['#00f']);
  await logIn(page, buyer);
  const release = await hold(page, /conversations\?select=id%2Clisting_id/);
  await openSheet(page, address);
  const sheet = page.getByTestId('share-sheet');
  const close = button(sheet, 'Cerrar');
  await close.click({ trial: true });
  const place = await close.boundingBox();
  await expect(sheet.getByLabel('Sofía Vega')).toHaveCount(0);
  release();
  await sheet.getByLabel('Sofía Vega').waitFor();
  expect(await close.boundingBox()).toEqual(place);
});

test('the card shows the photo and leads to the listing, also as a messenger passes it on', async ({
  page,
  preview,
}) => {
  const title = '🔥 Sofá de tres plazas color mostaza, con cojines y patas de madera, casi nuevo';
  const { id, address } = await publishPhotos(preview, ['#00f'], { title, originalPriceMxn: 900 });
  await page.route('**/Inter_700*', (route) => route.abort(), { times: 1 });
  await openSheet(page, address);
  await button(page, 'Crear tarjeta para compartir').waitFor();
  expect(await page.evaluate(() => 'CanvasKit' in globalThis)).toBe(false);
  await button(page, 'Crear tarjeta para compartir').click();
  await button(page, 'Reintentar').click();
  await card(page).waitFor({ timeout: 60_000 });

  const { name, file } = await saveImage(page);
  expect(name).toBe(`brivola-${id}.jpg`);
  const { width, height, color } = await look(file);
  expect([width, height, color(0.5, 0.5)]).toEqual([1080, 1620, 'blue']);
  const passedOn = await sharp(file).resize(540).jpeg({ quality: 75 }).toBuffer();
  const link = preview.app + address;
  expect(await scanCode(file)).toEqual([link, link]);
  expect(await scanCode(passedOn)).toEqual([link, link]);
  // Where a watermark would stand, the paper is bare.
  const corner = sharp(file).extract({ left: 837, top: 1530, width: 216, height: 63 });
  expect(Math.min(...(await corner.raw().toBuffer()))).toBeGreaterThan(235);

  await page.keyboard.press('Escape');
  await button(page, 'Compartir').click();
  await expect(button(page, 'Copiar enlace')).toBeVisible();
});

test('a sold listing whose photo is lost still gives a card', async ({ page, preview }) => {
  const { seller, listing, sell } = await arrangeTrade(preview);
  await sell();
  await logIn(page, seller);
  await openSheet(page, `/listing/${listing.id}`);
  await createCard(page);
  const { file } = await saveImage(page);
  const well = sharp(file).extract({ left: 100, top: 500, width: 100, height: 100 });
  expect(Math.max(...(await well.raw().toBuffer()))).toBeLessThan(160);
  const link = `${preview.app}/listing/${listing.id}`;
  expect(await scanCode(file)).toEqual([link, link]);
});

test('twenty cards and twenty saved photos leave the memory where it was', async ({
  page,
  preview,
}) => {
  test.setTimeout(patience(400_000));
  await page.addInitScript(() => {
    const held = new Set<string>();
    const { createObjectURL, revokeObjectURL } = URL;
    URL.createObjectURL = (blob) => [...held.add(createObjectURL(blob))].at(-1)!;
    URL.revokeObjectURL = (address) => void (held.delete(address), revokeObjectURL(address));
    Object.assign(globalThis, { held });
  });
  /** The engine's memory never shrinks, so what is left of it is found by taking it all. */
  const takenMb = () =>
    page.evaluate(() => {
      const engine = (globalThis as unknown as { CanvasKit: CanvasKit }).CanvasKit;
      const pieces = [engine.Malloc(Uint8Array, 2 ** 16)];
      while (pieces.at(-1)!.byteOffset < 100 * 2 ** 20)
        pieces.push(engine.Malloc(Uint8Array, 2 ** 16));
      pieces.forEach((piece) => engine.Free(piece));
      return 100 - pieces.length / 16;
    });
  const viewer = new Viewer(page);
  async function makeTwenty(make: () => Promise<unknown>) {
    await make();
    const before = await takenMb();
    for (let count = 1; count < 20; count += 1) await make();
    expect((await takenMb()) - before).toBeLessThan(2);
  }

  await openSheet(page, (await publishPhotos(preview, ['#00f'])).address);
  await makeTwenty(async () => {
    await createCard(page);
    await page.getByTestId('share-sheet').getByLabel('Volver').click();
  });
  await page.keyboard.press('Escape');
  await viewer.open();
  await makeTwenty(() => saveImage(page));
  await expect.poll(() => page.evaluate('held.size'), { timeout: 30_000 }).toBe(0);
});
