import type { Page } from '@playwright/test';

import { createPerson, logIn } from './support/people';
import { drawing, fileOf, QUARTERS } from './support/photo-files';
import { expect, test } from './support/test';

const camera = (page: Page) => page.getByRole('button', { name: 'Buscar con una foto' });

async function searchFromGallery(page: Page) {
  await camera(page).click();
  const chooser = page.waitForEvent('filechooser');
  await page.getByText('Galería').click();
  await (await chooser).setFiles(await fileOf(drawing(900, 1200, QUARTERS)));
}

test('a guest is asked to sign in first', async ({ page }) => {
  await page.goto('/');
  await camera(page).click();
  await expect(page).toHaveURL('/welcome');
  // The camera lies within the pill, which has not been pressed as well.
  await page.goBack();
  await expect(page).toHaveURL('/');
});

test('a photo is shown while it is searched, also after a refusal, and leads to its results', async ({
  page,
  preview,
}) => {
  await logIn(page, await createPerson(preview));
  await page.getByRole('tab', { name: 'Inicio' }).click();
  const overlay = page.getByRole('progressbar', { name: 'Buscando con tu foto' });

  let refuse = () => {};
  const refused = new Promise<void>((resolve) => (refuse = resolve));
  await page.route(/search-by-image/, (route) =>
    refused.then(() => route.fulfill({ status: 429, json: { error: 'rate_limited' } })),
  );
  await searchFromGallery(page);
  await expect(overlay.locator('img').first()).toHaveJSProperty('naturalWidth', 900);
  refuse();
  await expect(page.getByText('Demasiadas búsquedas con foto')).toBeVisible();
  await expect(overlay).toHaveCount(0);

  // Recognising a photo takes an outside service.
  await page.route(/search-by-image/, (route) => route.fulfill({ json: { search_id: 'found' } }));
  await searchFromGallery(page);
  await expect(page).toHaveURL(/\/search\/results\?imageSearchId=found&photoUri=[^&]+$/);
  await expect(overlay).toHaveCount(0);

  const chip = page.getByTestId('image-query-chip');
  await expect(chip.locator('img').first()).toHaveJSProperty('naturalWidth', 900);
  await expect(page.getByText('Nada parecido por ahora')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Guardar búsqueda' })).toHaveCount(0);
  await chip.getByRole('button', { name: 'Limpiar búsqueda' }).click();
  await expect(page).toHaveURL('/search');
});

test("a link can't make the results load a photo from elsewhere", async ({ page }) => {
  const asked: string[] = [];
  await page.route('https://example.com/**', (route) => {
    asked.push(route.request().url());
    return route.abort();
  });
  await page.goto('/search/results?imageSearchId=x&photoUri=https://example.com/seen.png');
  await expect(page.getByText('Nada parecido por ahora')).toBeVisible();
  await expect(page.getByTestId('image-query-chip')).toHaveCount(0);
  expect(asked).toEqual([]);
});
