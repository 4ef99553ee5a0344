import { test } from './support/ai-provider';
import { openForm, smallPhoto } from './support/selling';
import { expect } from './support/test';

const PHONES = 101;
const TABLETS = 102;
const LAPTOPS = 201;

test('the AI writes beside the seller, never over them', async ({ page, preview, ai }) => {
  const fetched: string[] = [];
  page.on('request', (request) => fetched.push(request.url()));
  const { form, expectOnly } = await openForm(page, preview);
  await form.addPhotos(await smallPhoto(), await smallPhoto());

  const first = await ai.nextText();
  first.write('Celular negro\nSAMSUNG\nCon su');
  await expect(page.getByText('Con su', { exact: true })).toBeVisible();
  await expect(page.getByTestId('ai-photo-halo')).toBeAttached();
  await form.field('Título').fill('Mi propio título');

  // An answer that comes while the list of categories is open moves none of them.
  await form.row('Categoría').click();
  const firstCategory = page.getByTestId(/^select-option-/).first();
  await firstCategory.click({ trial: true });
  const place = await firstCategory.boundingBox();
  await ai.suggest([PHONES, TABLETS]);
  await expect(page.getByTestId('suggested-path')).toContainText('Celulares');
  expect(await firstCategory.boundingBox()).toEqual(place);
  await page.keyboard.press('Escape');
  await expect(form.row('Categoría')).toContainText('Celulares y accesorios › Celulares');
  first.end(' cargador.');
  await form.button('Usar').click();
  await expect(form.field('Descripción')).toHaveValue('Con su cargador.');
  await expect(form.row('Marca')).toContainText('Samsung');
  await expect(page.getByTestId('ai-photo-halo')).not.toBeAttached();

  await form.button('Usar como portada').click();
  (await ai.nextText()).end('Algo\n-\nNo me convence.');
  await ai.suggest([TABLETS, LAPTOPS], { confident: false });
  await expect(form.row('Categoría')).toContainText('Elige una categoría');
  await form.button('Laptops').click();
  await form.button('Descartar').click();
  await form.button('Generar otra').click();
  (await ai.nextText()).end('Laptop gris\nAcme\nPoco uso.');
  await form.button('Usar').click();
  await expect(form.field('Otra marca')).toHaveValue('Acme');

  await form.button('Guardar borrador').click();
  await expect(page).toHaveURL('/drafts');
  await expectOnly({
    title: 'Mi propio título',
    description: 'Poco uso.',
    subcategory_id: LAPTOPS,
    brand_other: 'Acme',
    photos: 2,
  });
  expect(fetched.filter((url) => url.includes('canvaskit'))).toEqual([]);
});
