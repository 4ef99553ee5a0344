import type { Page } from '@playwright/test';

import { openThread } from './support/chat';
import { arrangeTrade } from './support/deal-calls';
import { fillRating } from './support/deal-steps';
import { button, question } from './support/locators';
import { openForm, smallPhoto } from './support/selling';
import { expect, test } from './support/test';

/** What is picked from now on stays on its way, as from the cloud, until the answer is called. */
async function holdPicked(page: Page) {
  await page.evaluate(() => {
    const source = Object.getOwnPropertyDescriptor(HTMLImageElement.prototype, 'src')!;
    const held: (() => void)[] = [];
    Object.defineProperty(HTMLImageElement.prototype, 'src', {
      ...source,
      set(this: HTMLImageElement, address: string) {
        const load = () => source.set!.call(this, address);
        if (address.startsWith('blob:')) held.push(load);
        else load();
      },
    });
    const letCome = () => {
      Object.defineProperty(HTMLImageElement.prototype, 'src', source);
      held.forEach((load) => load());
    };
    addEventListener('let-photos-come', letCome, { once: true });
  });
  return () => page.evaluate(() => void dispatchEvent(new Event('let-photos-come')));
}

async function pick(page: Page, opener: string) {
  const chooser = page.waitForEvent('filechooser');
  await button(page, opener).first().click();
  await (await chooser).setFiles([await smallPhoto()]);
}

test('a listing is saved with the photos that were on their way', async ({ page, preview }) => {
  const { form, listings } = await openForm(page, preview);
  const photoCounts = async () => (await listings()).map(({ paths }) => paths.length);
  const locked = page.getByTestId('listing-form').locator('[inert]').first();
  await form.fillIn({ title: 'Teléfono' });

  async function saveWhileLoading(action: string) {
    const letCome = await holdPicked(page);
    await pick(page, 'Agregar fotos');
    await form.button(action).dblclick();
    await locked.waitFor({ state: 'attached' });
    return letCome;
  }

  // Whoever turns back takes the press back.
  let letCome = await saveWhileLoading('Publicar');
  await page.goBack();
  await question(page).getByRole('button', { name: 'Cancelar' }).click();
  await letCome();
  await expect(form.photos).toHaveCount(2);
  await expect(form.submit).toHaveText('Publicar');

  letCome = await saveWhileLoading('Publicar');
  await letCome();
  const id = await form.published();
  expect(await photoCounts()).toEqual([3]);

  await button(page, 'Editar').click();
  letCome = await saveWhileLoading('Guardar cambios');
  await letCome();
  await expect(page).toHaveURL(`/listing/${id}`);
  expect(await photoCounts()).toEqual([4]);

  await page.goto(`/listing/new?copyFrom=${id}`);
  letCome = await holdPicked(page);
  await pick(page, 'Agregar fotos');
  // Nothing else has changed; and whoever turns back is asked again.
  for (let press = 1; press <= 2; press += 1) {
    await form.button('Cerrar').click();
    await question(page).getByRole('button', { name: 'Guardar borrador' }).click();
    await locked.waitFor({ state: 'attached' });
  }
  await letCome();
  await expect(page).toHaveURL('/');
  expect(await photoCounts()).toEqual([4, 5]);

  await page.goto(`/listing/${(await listings())[1]!.id}/edit`);
  await form.button('Limpiar').first().click();
  letCome = await saveWhileLoading('Guardar borrador');
  await letCome();
  await expect(page).toHaveURL('/drafts');
  expect(await photoCounts()).toEqual([4, 5]);
});

test('an older browser whose dialog was closed without a word holds up nobody', async ({
  page,
  preview,
}) => {
  const { form } = await openForm(page, preview);
  await form.fillIn({ title: 'Teléfono' });
  await page.evaluate(() => Reflect.deleteProperty(Array, 'fromAsync'));
  await page.clock.install();
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Agregar fotos').first().click();
  await chooser;
  await page.clock.runFor(2000);
  await form.submit.click();
  await page.clock.runFor(5000);
  await page.clock.resume();
  await form.published();
});

test('a rating, a cover and a message wait for their photos too', async ({ page, preview }) => {
  const { buyer, conversationId, sell } = await arrangeTrade(preview);
  await sell();
  const thread = await openThread(page, buyer, conversationId);

  await thread.attachPhotos(await smallPhoto());
  let letCome = await holdPicked(page);
  await pick(page, 'Galería');
  await page.getByRole('dialog').getByRole('button', { name: 'Enviar', exact: true }).dblclick();
  await letCome();
  await expect(thread.photos).toHaveCount(2);

  await page.goto('/transactions');
  await button(page, 'Calificar').click();
  await fillRating(page, { stars: 5, photos: [await smallPhoto(), await smallPhoto()] });
  letCome = await holdPicked(page);
  await pick(page, 'Agregar fotos');
  await button(page, 'Enviar calificación').dblclick();
  await button(page, 'Quitar la foto 1').click();
  await page.goBack();
  await question(page).getByRole('button', { name: 'Cancelar' }).click();
  await button(page, 'Enviar calificación').click();
  await letCome();
  await expect(page).toHaveURL('/transactions');
  const rated = 'select count(*)::int as photos from listing_review_photos';
  expect(await preview.sql(`${rated} where storage_path like '%' || $1 || '%'`, buyer.id)).toEqual([
    { photos: 2 },
  ]);

  await page.goto('/account/edit-profile/background');
  await page.getByRole('radio', { name: 'Miel' }).click();
  letCome = await holdPicked(page);
  await pick(page, 'Elegir una imagen');
  await button(page, 'Guardar').dblclick();
  await expect(button(page, 'Guardar')).toHaveAttribute('aria-busy', 'true');
  await letCome();
  await expect(page).toHaveURL('/account/edit-profile');
  const cover = 'select background_image_path is not null as photo from profiles where id = $1';
  expect(await preview.sql(cover, buyer.id)).toEqual([{ photo: true }]);
});
