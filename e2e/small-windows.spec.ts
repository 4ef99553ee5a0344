import { DEMO_USERS } from '../local-backend/demo/users';

import { threadOf } from './support/chat';
import { button, field } from './support/locators';
import { logIn } from './support/people';
import { expect, test } from './support/test';

const seller = DEMO_USERS.find(({ role }) => role === 'seller')!;

const WHOLE = { ratio: 1 };

for (const viewport of [
  { width: 740, height: 360 },
  { width: 360, height: 400 },
]) {
  test.describe(`in a window of ${viewport.width} × ${viewport.height}`, () => {
    test.use({ viewport, hasTouch: true });

    test('a deal under way leaves room for the messages', async ({ page, preview }) => {
      const [handoff] = await preview.sql<{ id: string }>(
        `select conversation_id as id from listing_handoffs
         where status = 'arranging' and seller_id = (select id from auth.users where email = $1)`,
        seller.email,
      );
      await logIn(page, seller);
      await page.goto(`/chat/${handoff!.id}`);
      const { texts, input } = threadOf(page);
      await expect(texts.last()).toBeInViewport(WHOLE);
      await expect(input).toBeInViewport(WHOLE);
      await button(page, 'Marcar entregado').click();
      await button(page, 'Cancelar').click();

      await button(page, 'Adjuntar').click();
      const lastWay = button(page, 'Enviar ubicación');
      await lastWay.scrollIntoViewIfNeeded();
      await expect(lastWay).toBeInViewport(WHOLE);
    });

    test('a city is found and applied to a search', async ({ page }) => {
      await page.goto('/search/results');
      await button(page, 'Zona').click();
      await field(page, 'Busca tu ciudad').click();
      await page.keyboard.type('guadalaj');
      const city = button(page, 'Guadalajara, Jalisco');
      await expect(city).toBeInViewport();
      await city.click();
      await button(page, /^Ver \d+ resultados?$/).click();
      await expect(button(page, 'Zona')).toHaveText(/Guadalajara/);
    });
  });
}

test.describe('in a wide, low window', () => {
  test.use({ viewport: { width: 1280, height: 500 } });

  test('keys scroll a page that nobody has touched, and the wheel does beside it', async ({
    page,
  }) => {
    await logIn(page, seller);
    await page.goto('/settings');
    const last = page.getByRole('button', { name: 'Cerrar sesión' });
    const first = page.getByRole('switch').first();
    await expect(last).toBeVisible();
    await expect(last).not.toBeInViewport();
    await page.keyboard.press('End');
    await expect(last).toBeInViewport();
    // The browser drops a key that comes just as the page arrives.
    await expect(async () => {
      await page.keyboard.press('Home');
      await expect(last).not.toBeInViewport({ timeout: 1000 });
    }).toPass();
    await page.mouse.move(20, 300);
    await page.mouse.wheel(0, 3000);
    await expect(last).toBeInViewport();
    await expect(first).not.toBeInViewport();
  });
});
