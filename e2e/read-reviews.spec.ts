import { arrangeTrade, createParty, DAY, rateAs } from './support/deal-calls';
import { button, shown } from './support/locators';
import { logIn } from './support/people';
import { expect, test } from './support/test';

const CARD = /Ver el detalle de la reseña$/;

test("a profile's reviews are summed up and filtered, without the hidden one", async ({
  page,
  preview,
}) => {
  const { seller, buyer, sell } = await arrangeTrade(preview);
  const hiddenId = await sell();
  await rateAs(buyer, hiddenId, 1, 'Todavía es secreto');
  for (const [rating, comment] of [[5, 'Impecable'], [5], [2, 'Venía rayada']] as const) {
    const saleId = await (await arrangeTrade(preview, { seller, buyer })).sell();
    await rateAs(buyer, saleId, rating, comment);
    await rateAs(seller, saleId, 4);
  }

  await page.goto(`/user/${seller.id}?tab=reviews`);
  await expect(shown(page, '67% de reseñas positivas')).toBeVisible();
  await expect(button(page, CARD)).toHaveCount(3);
  await expect(page.getByRole('tab', { name: 'Escritas' })).toHaveCount(0);

  await page.context().setOffline(true);
  await button(page, 'Negativas 1').click();
  await expect(button(page, 'Reintentar')).toBeVisible();
  await page.context().setOffline(false);
  await expect(button(page, CARD)).toHaveText([/Venía rayada/]);
  await button(page, CARD).click();
  await expect(shown(page, 'De vendedor')).toBeVisible();
  await expect(shown(page, 'Reportar un problema')).toHaveCount(0);

  await logIn(page, buyer);
  await page.goto(`/user/${buyer.id}?tab=reviews`);
  await page.getByRole('tab', { name: 'Escritas' }).click();
  await expect(button(page, CARD)).toHaveCount(4);
  await expect(button(page, CARD).last()).toContainText('Se hará pública');
});

test('a long list of reviews is read to its end, each of them once', async ({ page, preview }) => {
  const buyer = await createParty(preview, 'Bruno Cano');
  const comments = Array.from({ length: 23 }, (_, index) => `Compra ${index + 1}`);
  for (const comment of comments) {
    const { seller, sell, age } = await arrangeTrade(preview, { buyer });
    const saleId = await sell();
    await rateAs(seller, saleId, 5, comment);
    await rateAs(buyer, saleId, 5);
    // Out of reach of the limits on what one person does in a day.
    await age(2 * DAY);
  }

  await page.goto(`/user/${buyer.id}?tab=reviews`);
  await expect(async () => {
    await button(page, CARD).last().scrollIntoViewIfNeeded();
    expect(await shown(page, /^Compra \d+$/).allTextContents()).toEqual(comments.toReversed());
  }).toPass();
});

test('purchases and sales that fail to load are read again, and show whose turn it is', async ({
  page,
  preview,
}) => {
  const { seller, agree, conversationId } = await arrangeTrade(preview);
  await agree();
  await logIn(page, seller);
  await page.route(/listing_sales/, (route) => route.abort());
  await page.goto('/transactions?role=seller');
  await expect(button(page, 'Reintentar')).toBeVisible();
  await page.unroute(/listing_sales/);
  await button(page, 'Reintentar').click();

  await expect(page.getByRole('tab', { name: 'Ventas (1)', selected: true })).toBeVisible();
  await shown(page, 'Marcar entregado').dblclick();
  await expect(page).toHaveURL(`/chat/${conversationId}`);
  await page.goBack();
  await expect(page).toHaveURL('/transactions?role=seller');
});
