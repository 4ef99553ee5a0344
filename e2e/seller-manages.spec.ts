import type { Page } from '@playwright/test';

import type { Preview } from '../scripts/preview';

import { tapTwice } from './support/hands';
import { createPerson, logIn } from './support/people';
import { hold, loseAnswers } from './support/requests';
import {
  loseNetworkAfterSave,
  logInSeller,
  openForm,
  publishThroughForm,
  SAVE,
  smallPhoto,
  UPLOAD,
} from './support/selling';
import { expect, test } from './support/test';

const READ = /listings\?select=.*draft_data/;

/** Another device adds photos, in these places. */
const addPhotosElsewhere = (preview: Preview, id: string, ...places: number[]) =>
  preview.sql(
    `insert into listing_photos (listing_id, storage_path, sort_order)
     select id, 'listing/' || seller_id || '/' || id || '/' || gen_random_uuid() || '.jpg', place
     from listings, unnest($2::int[]) as place where id = $1`,
    id,
    places,
  );

/** The person returns to the window a minute later, and the page reads anew. */
async function comeBack(page: Page) {
  await page.clock.setSystemTime(Date.now() + 60_000);
  await page.evaluate(() =>
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true })),
  );
}

test('an edit survives a fresh read of the listing and lost answers, as does deleting', async ({
  page,
  preview,
}) => {
  const { form, expectOnly } = await logInSeller(page, preview);
  const id = await publishThroughForm(page, { title: 'Teléfono' });
  await page.goto(`/listing/${id}/edit`);
  await form.row('Categoría').click();
  await page.getByRole('dialog').getByText('Cómputo').click();
  await page.getByRole('dialog').getByText('Laptops').waitFor();
  await page.keyboard.press('Escape');
  await form.addPhotos(await smallPhoto());
  await tapTwice(form.photos.first().getByRole('button', { name: 'Limpiar' }));

  await preview.sql(`update listings set description = 'Desde otro lado' where id = $1`, id);
  await comeBack(page);
  await expect(form.field('Descripción')).toHaveValue('Desde otro lado');
  await form.submit.click();
  await expect(page.getByRole('alert').getByText('Elige una subcategoría')).toBeVisible();

  await form.choose('Categoría', 'Cómputo', 'Laptops');
  for (const request of [READ, SAVE]) await loseAnswers(page, request, { times: 1 });
  await form.submit.click();
  await expect(page).toHaveURL(`/listing/${id}`);
  await expectOnly({ status: 'active', category_id: 2, subcategory_id: 201, photos: 1 });

  await form.button('Editar').click();
  await loseAnswers(page, /listings\?id=/, { times: 1 });
  await form.button('Eliminar anuncio').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Eliminar anuncio' }).click();
  await expect(page).toHaveURL('/my-listings');
  await page.goBack();
  await expect(page.getByText('Este anuncio ya no está disponible')).toBeVisible();
});

test('what another device did to a listing holds, and the form goes on from there', async ({
  page,
  preview,
}) => {
  const { form, expectOnly, listings } = await openForm(page, preview);
  await form.fillIn({ title: 'Teléfono', photos: [await smallPhoto(), await smallPhoto()] });
  await form.button('Guardar borrador').click();
  await page.getByText('Teléfono').click();
  await form.field('Título').fill('x');
  const { id } = (await listings())[0]!;
  await preview.sql("update listings set status = 'active' where id = $1", id);
  await form.button('Guardar borrador').click();
  await expect(page.getByText('Este anuncio ya está publicado.')).toBeInViewport();
  await expect(form.submit).toHaveText('Guardar cambios');
  await expectOnly({ status: 'active', title: 'Teléfono', photos: 2 });

  await form.photos.last().getByLabel('Usar como portada').click();
  await form.addPhotos(await smallPhoto());
  await form.field('Título').fill('Otro teléfono');
  const upload = await hold(page, UPLOAD);
  const started = page.waitForRequest(UPLOAD);
  await form.submit.click();
  await started;
  await preview.sql('update listings set price_mxn = 99 where id = $1', id);
  await addPhotosElsewhere(preview, id, 2, 3);
  await preview.sql(
    `with gone as (
       delete from listing_photos where listing_id = $1 and sort_order = 1 returning storage_path
     )
     insert into private.discarded_media (path) select storage_path from gone`,
    id,
  );
  upload();
  await expect(page).toHaveURL('/drafts');
  // One is gone, and two new ones have joined the one that is left and the one from here.
  expect(await listings()).toMatchObject([
    { title: 'Otro teléfono', price_mxn: 99, paths: { length: 4 } },
  ]);
});

test('a save whose answer was lost closes the form, though another device has added a photo', async ({
  page,
  preview,
}) => {
  const { form, listings } = await logInSeller(page, preview);
  const id = await publishThroughForm(page, { title: 'Teléfono' });
  await form.button('Editar').click();
  await form.addPhotos(await smallPhoto());
  await loseNetworkAfterSave(page);
  await form.submit.click();
  await expect(page.getByText('Revisa tu conexión')).toBeInViewport({ timeout: 30_000 });

  await addPhotosElsewhere(preview, id, 2);
  const tellOutcome = await hold(page, /last_save_id/);
  await page.context().setOffline(false);
  await expect(form.photos).toHaveCount(3);
  tellOutcome();
  await expect(page).toHaveURL(`/listing/${id}`);
  expect(await listings()).toMatchObject([{ paths: { length: 3 } }]);
});

test('a listing is bumped, shared, and deleted without a word about unsaved edits', async ({
  page,
  preview,
}) => {
  const { form, listings } = await logInSeller(page, preview);
  const id = await publishThroughForm(page, { title: 'Teléfono' });
  await page.goto('/my-listings');
  await form.button('Volver a mostrar arriba').dblclick();
  await expect(page.getByText('Tu artículo volvió a aparecer arriba')).toBeVisible();
  await expect(form.button('Volver a mostrar arriba')).toBeHidden();
  await page.getByRole('button', { name: /^Compartir/ }).click();
  await expect(page.getByRole('dialog').getByText('WhatsApp')).toBeVisible();
  await page.keyboard.press('Escape');

  await page.getByText('Teléfono').first().click();
  await form.button('Editar').click();
  await form.field('Título').fill('Otro título');
  await form.button('Eliminar anuncio').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Eliminar anuncio' }).click();
  await expect(page).toHaveURL('/my-listings');
  await expect(page.getByText('Aún no has publicado nada')).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();
  expect(await listings()).toMatchObject([{ id, status: 'deleted', title: 'Teléfono' }]);
});

test('a sold listing is copied with photos of its own, and only by its seller', async ({
  page,
  preview,
  browser,
}) => {
  const { form, expectOnly, files } = await logInSeller(page, preview);
  const id = await publishThroughForm(page, { title: 'Teléfono', priceMxn: 900 });
  await preview.sql(`update listings set status = 'sold' where id = $1`, id);
  await page.goto('/my-listings?tab=sold');
  await expect(page.getByRole('tab', { name: 'Vendidos (1)' })).toBeVisible();
  await expect(page.getByText('Teléfono')).toBeInViewport();

  await page.goto(`/listing/${id}/edit`);
  await form.button('Publicar otro igual').click();
  await expect.poll(files).toHaveLength(2);
  await form.button('Cerrar').click();
  await expectOnly({ status: 'sold', photos: 1 });

  await form.button('Publicar otro igual').click();
  await form.button('Publicar').click();
  await form.published();
  await expectOnly({ id, photos: 1 }, { status: 'active', price_mxn: 900, photos: 1 });

  const stranger = await browser.newPage();
  await logIn(stranger, await createPerson(preview));
  await stranger.goto(`/listing/${id}/edit`);
  await expect(stranger).toHaveURL(`/listing/${id}`);
  await stranger.goto(`/listing/new?copyFrom=${id}`);
  await expect(stranger.getByRole('textbox', { name: 'Título' })).toHaveValue('');
  await stranger.close();
});

test('a new form keeps what it began with, whatever becomes of the listing that this came from', async ({
  page,
  preview,
}) => {
  const { form, listings } = await logInSeller(page, preview);
  const id = await publishThroughForm(page, { title: 'Teléfono', priceMxn: 900 });
  const { city_id } = (await listings())[0]!;

  await page.goto('/listing/new');
  await expect(form.row('Ciudad')).toContainText('Ciudad de México');
  await preview.sql('update listings set city_id = city_id + 1 where id = $1', id);
  await comeBack(page);
  await form.addPhotos(await smallPhoto());
  await form.button('Guardar borrador').click();
  await expect(page).toHaveURL('/drafts');
  expect(await listings()).toMatchObject([{ id }, { city_id }]);

  await page.goto(`/listing/new?copyFrom=${id}`);
  await form.photos.waitFor();
  await preview.sql('delete from listings where id = $1', id);
  const [reading] = await Promise.all([page.waitForResponse(READ), comeBack(page)]);
  await reading.finished();
  await form.submit.click();
  await form.published();
  expect(await listings()).toMatchObject([
    { status: 'draft' },
    { title: 'Teléfono', price_mxn: 900, paths: { length: 1 } },
  ]);
});
