import type { Page } from '@playwright/test';

import { arrangeTrade } from './support/deal-calls';
import { logIn } from './support/people';
import { expect, test } from './support/test';

const GUADALAJARA = { latitude: 20.668, longitude: -103.392 };

test.use({ geolocation: GUADALAJARA });

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).first();

test.describe('where to browse from', () => {
  const location = (page: Page) => page.getByRole('button', { name: /^Ubicación: / });

  test.beforeEach(({ page }) => page.goto('/nearby'));

  test('a city is found while typing, after a failure too, and stays chosen', async ({ page }) => {
    await location(page).click();
    const field = page.getByLabel('Busca tu ciudad').last();
    await button(page, 'Aguascalientes').click();
    await field.pressSequentially('MONTERRE');
    await expect(field).toHaveValue('MONTERRE');

    await page.route('**/city_center', (route) => route.abort());
    await button(page, 'Monterrey, Nuevo León').click();
    await expect(page.getByText('No pudimos seleccionar esa ciudad.')).toBeVisible();
    await page.unroute('**/city_center');
    await button(page, 'Monterrey, Nuevo León').click();
    await expect(field).toBeHidden();
    await page.reload();
    await expect(location(page)).toContainText('Monterrey');

    await location(page).click();
    await button(page, /Todo México/).click();
    await expect(location(page)).toContainText('Ciudad de México');
  });

  test('without a network a city is refused at once, not chosen some time later', async ({
    page,
  }) => {
    await location(page).click();
    await button(page, 'Aguascalientes').click();
    await page.context().setOffline(true);
    await page.waitForFunction(() => !navigator.onLine);
    await button(page, 'Aguascalientes').click();
    await expect(page.getByText('No pudimos seleccionar esa ciudad.')).toBeVisible();
  });

  test('the device’s position is named by its city, once that is allowed', async ({ page }) => {
    await location(page).click();
    await button(page, /Usar mi ubicación actual/).click();
    await expect(page.getByText('No pudimos acceder a tu ubicación.')).toBeVisible();
    await page.context().grantPermissions(['geolocation']);
    await button(page, /Usar mi ubicación actual/).click();
    await expect(location(page)).toContainText('Guadalajara');
  });
});

test.describe('where to meet', () => {
  let picked: () => Promise<string[]>;
  async function openPicker(page: Page) {
    await button(page, 'Adjuntar').click();
    await page
      .getByRole('dialog')
      .getByRole('button', { name: /ubicación/i })
      .click();
  }

  const firstPlace = (page: Page) => page.getByRole('dialog').getByText(' · ').first();

  test.beforeEach(async ({ page, preview }) => {
    await page.context().grantPermissions(['geolocation']);
    const { buyer, conversationId } = await arrangeTrade(preview);
    picked = async () => {
      const places = await preview.sql<{ place: string }>(
        `select format('%s (%s, %s)', location_label, location_lat, location_lng) as place
         from messages where conversation_id = $1 and kind = 'location' order by created_at`,
        conversationId,
      );
      return places.map(({ place }) => place);
    };
    await logIn(page, buyer);
    await page.goto(`/chat/${conversationId}`);
    await openPicker(page);
  });

  test('a safe spot nearby is picked, then where the device has moved to', async ({ page }) => {
    await button(page, /seguros/).click();
    await firstPlace(page).click();
    await expect.poll(picked).toEqual([expect.stringMatching(/\(20\.\d+, -103\.\d+\)$/)]);
    await expect(page.getByRole('dialog')).toBeHidden();

    await page.context().setGeolocation({ latitude: 25.5, longitude: -100.25 });
    await openPicker(page);
    await button(page, /Usar mi ubicación actual/).click();
    await expect.poll(async () => (await picked())[1]).toBe('Mi ubicación actual (25.5, -100.25)');
  });

  test('a search says when it failed, and when it found nothing', async ({ page }) => {
    const field = page.getByRole('dialog').getByRole('textbox');
    await page.route('**/google-places', (route) => route.abort());
    await field.fill('qqzzxx');
    await field.press('Enter');
    await expect(page.getByText('No pudimos buscar lugares.')).toBeVisible();
    await page.unroute('**/google-places');
    await button(page, 'Buscar').click();
    await expect(page.getByText('No pudimos buscar lugares.')).toBeHidden();
    await expect(page.getByText('No encontramos lugares')).toBeVisible();
  });
});
