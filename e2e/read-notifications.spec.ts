import type { Page } from '@playwright/test';

import type { Preview } from '../scripts/preview';

import { arrangeTrade } from './support/deal-calls';
import { watchFeeds } from './support/live-feeds';
import { createPerson, logIn } from './support/people';
import { expect, test } from './support/test';

const list = (page: Page) => page.getByTestId('notification-list');

/** Forty-five of them, an hour apart, each with its number as its count. */
const notifyOften = (preview: Preview, userId: string) =>
  preview.sql(
    `insert into notifications (user_id, type, params, created_at)
     select $1, 'favorite_milestone', jsonb_build_object('count', n), now() - n * interval '1 hour'
     from generate_series(1, 45) as n`,
    userId,
  );

test('an offer arrives, opens its chat, and is read on the other device too', async ({
  page,
  browser,
  preview,
}) => {
  const trade = await arrangeTrade(preview);
  const other = await browser.newPage({ viewport: { width: 1280, height: 800 } });
  for (const device of [page, other]) {
    await logIn(device, trade.seller);
    await device.goto('about:blank');
    const listening = watchFeeds(device);
    await device.goto('/notifications');
    await expect(device.getByText('No tienes notificaciones')).toBeVisible();
    await listening('notifications:');
  }
  const bell = other.getByRole('button', { name: /^Notificaciones/ });

  await trade.offer(800);
  await expect(page.getByText('1 sin leer')).toBeVisible();
  await expect(bell).toContainText('1');
  await page
    .getByRole('button', {
      name: /^No leída\. Nueva oferta\. Bruno Cano ofreció \$800 MXN por Silla de pino/,
    })
    .click();
  await expect(page).toHaveURL(`/chat/${trade.conversationId}`);
  await expect(other.getByText('Todo al día')).toBeVisible();
  await expect(bell).not.toContainText('1');
  await other.close();
});

test('a long list comes in pages under its days, and is marked read only with a network', async ({
  page,
  preview,
}) => {
  const person = await createPerson(preview);
  await notifyOften(preview, person.id);
  await logIn(page, person);
  await page.goto('/notifications');
  await expect(page.getByText('45 sin leer')).toBeVisible();
  await expect(async () => {
    await list(page).evaluate((rows) => rows.scrollBy(0, rows.clientHeight));
    await expect(page.getByText('45 personas guardaron tu artículo.')).toBeVisible({
      timeout: 200,
    });
  }).toPass({ intervals: [100] });
  await expect(page.getByRole('heading', { name: 'Ayer' })).toHaveCount(1);

  const markAll = page.getByRole('button', { name: 'Marcar todas como leídas' });
  await page.context().setOffline(true);
  await Promise.all([
    page.waitForEvent('requestfailed', (request) => request.method() === 'PATCH'),
    markAll.click(),
  ]);
  await expect(page.getByText('45 sin leer')).toBeVisible();
  await page.context().setOffline(false);
  await markAll.click();
  await expect(page.getByText('Todo al día')).toBeVisible();
  await expect(page.getByRole('button', { name: /^No leída/ })).toHaveCount(0);

  // News without a page of its own puts none above the list.
  await page.getByText('45 personas guardaron tu artículo.').click();
  await page.goBack();
  await expect(page).toHaveURL('/profile');
});

test('a list that fails to load is asked for again', async ({ page, preview }) => {
  await logIn(page, await createPerson(preview));
  await page.route('**/rest/v1/notifications?*', (route) =>
    route.fulfill({ status: 500, json: {} }),
  );
  await page.goto('/notifications');
  await expect(page.getByText('No pudimos cargar tus notificaciones.')).toBeVisible();
  await page.unrouteAll();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(page.getByText('No tienes notificaciones')).toBeVisible();
});
