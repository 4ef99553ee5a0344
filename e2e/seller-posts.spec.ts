import { Editor } from './support/editor';
import { BROKEN_FILE, cameraPhoto, halfOf, look } from './support/photo-files';
import { watchRedraws } from './support/redraws';
import { haveFetched, hold } from './support/requests';
import {
  loseNetworkAfterSave,
  openForm,
  photoUrl,
  SAVE,
  smallPhoto,
  UPLOAD,
} from './support/selling';
import { expect, test } from './support/test';

const NO_ANSWER = 'Revisa tu conexión e inténtalo de nuevo.';
const NO_UPLOAD = 'No se pudieron subir las fotos. Inténtalo de nuevo.';

test('a guest is asked to log in', async ({ page }) => {
  await page.goto('/sell');
  await expect(page).toHaveURL('/welcome');
});

test('six large photos go up while the seller types, and posting is then one call', async ({
  page,
  preview,
}) => {
  const redrawsOf = await watchRedraws(page);
  const { form, expectOnly } = await openForm(page, preview);
  await form.fillIn({ title: 'Teléfono', photos: Array(6).fill(await cameraPhoto(4000, 3000)) });
  await form.uploadsEnd();
  await expect(page.getByText('5 de 5 listo')).toBeVisible();

  await form.field('Descripción').click();
  const redrawn = await redrawsOf(() => page.keyboard.type('x'));
  expect(redrawn.length).toBeGreaterThan(0);
  expect(redrawn.filter((text) => /Fotos|Detalles|Precio|Entrega|Tu anuncio/.test(text))).toEqual(
    [],
  );

  const calls: string[] = [];
  page.on('request', (request) => {
    if (request.method() !== 'OPTIONS' && /\/v1\//.test(request.url())) calls.push(request.url());
  });
  await form.submit.dblclick();
  await form.published();
  expect(calls.filter((url) => /save_listing|upload|sign-/.test(url))).toEqual([
    expect.stringMatching(SAVE),
  ]);
  await expectOnly({ status: 'active', title: 'Teléfono', description: 'x', photos: 6 });

  await page.goto('/listing/new');
  await expect(form.row('Ciudad')).toContainText('Ciudad de México');
  await expect(page.getByRole('switch', { name: 'Envío' })).toBeChecked();
  await form.button('Cerrar').click();
  await expect(page).toHaveURL('/');
});

test('what is missing is named, and the form leads there', async ({ page, preview }) => {
  const { form, expectOnly } = await openForm(page, preview);
  await form.submit.click();
  await expect(page.getByText('Agrega al menos una foto')).toBeInViewport();

  const unknown = { ...BROKEN_FILE, name: 'IMG_0001.HEIC', mimeType: '' };
  await form.addPhotos(BROKEN_FILE, unknown, await smallPhoto(), halfOf(await smallPhoto()));
  await expect(page.getByText('No pudimos abrir esta foto.')).toBeVisible();
  await expect(form.photos).toHaveCount(2);
  await form.field('Título').fill('Funda');
  await page.getByText('$', { exact: true }).click();
  await page.keyboard.insertText('MXN 1,500,000');
  await expect(form.field('Precio (MXN)')).toHaveValue('1500000');
  await form.choose('Categoría', 'Celulares y accesorios', 'Celulares');
  await form.choose('Marca', 'Apple');
  await form.choose('Categoría', 'Celulares y accesorios', 'Accesorios para celular', 'Soportes');
  await expect(form.row('Categoría')).toContainText('Accesorios para celular › Soportes');
  await expect(form.row('Marca')).toContainText('Elige una marca');
  await form.choose('Estado del artículo', 'Como nuevo');
  await form.choose('Ciudad', 'Guadalajara');

  await form.button('Fotos').click();
  await expect(form.photos.first()).toBeInViewport();
  await form.submit.click();
  await expect(page.getByText('Elige al menos un punto de encuentro')).toBeInViewport();
  await form.button('Agregar punto de encuentro').click();
  await page.getByRole('dialog').getByRole('textbox').fill('metro');
  await page.keyboard.press('Enter');
  await page.getByRole('dialog').getByText(' · ').first().click();
  await form.submit.click();
  await form.published();
  await expectOnly({ status: 'active', price_mxn: 1_500_000, brand_id: null, photos: 2 });
});

test('a draft keeps the form as it stood; what is given up leaves nothing', async ({
  page,
  preview,
}) => {
  const { form, expectOnly, listings } = await openForm(page, preview);
  await form.addPhotos(await smallPhoto());
  await form.uploadsEnd();
  await form.button('Limpiar').click();
  expect(await listings()).toHaveLength(1);
  await form.button('Cerrar').click();
  await expectOnly();

  await form.button('Publicar').click();
  await form.addPhotos(await smallPhoto());
  await form.field('Precio (MXN)').fill('99999999');
  await page.goBack();
  await page.getByRole('dialog').getByRole('button', { name: 'Guardar borrador' }).click();
  await expect(page).toHaveURL('/profile');
  await expectOnly({ status: 'draft', photos: 1 });

  await form.button('Publicar').click();
  await form.button('Borradores').click();
  await page.getByText('Borrador sin título').click();
  await expect(form.field('Precio (MXN)')).toHaveValue('99999999');
  await form.fillIn({ title: 'Teléfono' });
  await loseNetworkAfterSave(page);
  await form.submit.click();
  await expect(page.getByText(NO_ANSWER)).toBeInViewport({ timeout: 30_000 });
  await page.context().setOffline(false);
  await form.published();
  await expectOnly({ status: 'active', title: 'Teléfono', photos: 2 });
});

test('a new listing that went live unseen is no secret to whoever goes on, or leaves', async ({
  page,
  preview,
}) => {
  const { form, listings } = await openForm(page, preview);
  await form.fillIn({ title: 'Teléfono' });
  await form.uploadsEnd();
  await haveFetched(page, 'DialogRuntime');
  await loseNetworkAfterSave(page);
  await form.submit.click();
  await expect(page.getByText(NO_ANSWER)).toBeInViewport({ timeout: 30_000 });
  await form.field('Título').press('End');
  await page.keyboard.type(' azul');
  await page.context().setOffline(false);
  await expect(page.getByText('Este anuncio ya está publicado.')).toBeInViewport();

  await loseNetworkAfterSave(page);
  await form.submit.click();
  await expect(page.getByText(NO_ANSWER)).toBeInViewport({ timeout: 30_000 });
  await form.button('Cerrar').click();
  await form.button('Salir sin guardar').click();
  await page.context().setOffline(false);
  await expect(page.getByText('Tu anuncio sí se guardó')).toBeVisible();
  expect(await listings()).toMatchObject([{ status: 'active', title: 'Teléfono azul' }]);
});

test('a draft that was saved unseen stays, though its form is given up', async ({
  page,
  preview,
}) => {
  const { form, expectOnly } = await openForm(page, preview);
  await form.fillIn({ title: 'Teléfono' });
  await form.uploadsEnd();
  await haveFetched(page, 'DialogRuntime');
  await loseNetworkAfterSave(page);
  await form.button('Guardar borrador').click();
  await expect(page.getByText(NO_ANSWER)).toBeInViewport({ timeout: 30_000 });
  await form.button('Cerrar').click();
  await form.button('Salir sin guardar').click();
  await page.context().setOffline(false);
  await expect(page.getByText('Borrador guardado.')).toBeVisible();
  await expectOnly({ status: 'draft', title: 'Teléfono', photos: 1 });
});

test('leaving while an edited photo waits for its turn still posts all of it', async ({
  page,
  preview,
}) => {
  const { form, expectOnly, listings } = await openForm(page, preview);
  const letGo = await hold(page, UPLOAD);
  await form.fillIn({ title: 'Teléfono', photos: Array(4).fill(await smallPhoto()) });
  const editor = new Editor(page);
  await form.button('Editar foto').click();
  await editor.settled();
  await editor.choose('crop');
  await editor.press('rotate');
  await editor.confirm();
  await page.getByTestId('image-cropper-save').click();
  await editor.canvas.waitFor({ state: 'detached' });
  await form.button('Entrega').click();
  await expect(form.photos.last()).not.toBeInViewport();

  await form.submit.click();
  await expect(form.submit).toHaveText('Subiendo foto 1 de 4…');
  await form.button('Cerrar').click();
  await expect(page).toHaveURL('/profile');
  letGo();
  await expectOnly({ status: 'active', photos: 4 });
  await expect(page).toHaveURL('/profile');
  const stored = await fetch(photoUrl(preview, (await listings())[0]!.paths[3]!));
  expect(await look(Buffer.from(await stored.arrayBuffer()))).toMatchObject({
    width: 300,
    height: 400,
  });
});

test('without a network the form stays, says so, and posts once it is back', async ({
  page,
  preview,
}) => {
  const { form, expectOnly } = await openForm(page, preview);
  await form.fillIn({ title: 'Teléfono' });
  await form.uploadsEnd();
  await page.context().setOffline(true);
  await form.addPhotos(await smallPhoto());
  await expect(form.photos.getByRole('alert')).toBeVisible({ timeout: 30_000 });
  await form.submit.click();
  await expect(page.getByText(NO_UPLOAD)).toBeInViewport({ timeout: 30_000 });

  await page.context().setOffline(false);
  await form.submit.click();
  await form.published();
  await expectOnly({ status: 'active', title: 'Teléfono', photos: 2 });
});

test('a refused listing is kept as a draft; one that lacks a photo keeps its form', async ({
  page,
  preview,
}) => {
  const { form, expectOnly } = await openForm(page, preview);
  await form.fillIn({ title: 'Teléfono' });
  await form.uploadsEnd();
  await page.route(UPLOAD, (route) => route.abort());
  await form.addPhotos(await smallPhoto());
  await form.submit.click();
  await expect(page.getByText(`${NO_UPLOAD} Borrador guardado.`)).toBeInViewport({
    timeout: 30_000,
  });
  await expect(form.photos).toHaveCount(2);

  await page.unroute(UPLOAD);
  const refusal = { message: 'rate_limit_listings' };
  const headers = { 'access-control-allow-origin': '*' };
  await page.route(SAVE, (route) => route.fulfill({ status: 400, headers, json: refusal }), {
    times: 1,
  });
  await form.submit.click();
  await expect(page).toHaveURL('/drafts');
  await expect(page.getByText(/demasiados anuncios/)).toBeVisible();
  await expectOnly({ status: 'draft', title: 'Teléfono', photos: 2 });
});

test('a save that fails after the seller has left asks before anything is lost', async ({
  page,
  preview,
}) => {
  const { form, expectOnly } = await openForm(page, preview);
  await form.fillIn({ title: 'Teléfono' });
  await form.uploadsEnd();
  await page.route(SAVE, (route) => route.abort());
  const letGo = await hold(page, SAVE);
  await form.submit.click();
  await expect(form.submit).toHaveText('Publicando…');
  await page.goBack();
  await expect(form.submit).toBeHidden();
  letGo();
  const question = page.getByRole('dialog').getByText(NO_UPLOAD);
  await expect(question).toBeVisible();
  const dismissed = await question.elementHandle();
  await page.keyboard.press('Escape');
  await dismissed!.waitForElementState('hidden');
  await expect(question).toBeVisible();
  await page.unrouteAll();
  await form.button('Reintentar').click();
  await expectOnly({ status: 'active', title: 'Teléfono', photos: 1 });
});
