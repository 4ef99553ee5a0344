import { arrangeTrade, createParty } from './support/deal-calls';
import { pressAndConfirm } from './support/desk';
import { tapTwice } from './support/hands';
import { card } from './support/feed-page';
import { button, shown } from './support/locators';
import { logIn } from './support/people';
import { hold } from './support/requests';
import { newWord } from './support/search-page';
import { expect, test } from './support/test';

test('a block from a profile holds at once on the screens below it, until the unblock', async ({
  page,
  preview,
}) => {
  const title = newWord();
  const { seller, buyer } = await arrangeTrade(preview, { title });
  const follow = { follower_id: buyer.id, following_id: seller.id };
  await buyer.device.call('POST', '/rest/v1/user_follows', follow);
  // Those of covered screens too.
  const cards = page.getByTestId('listing-grid').getByText(title, { exact: true });
  await logIn(page, buyer);
  await page.goto('/');
  await page.getByRole('tab', { name: 'Siguiendo' }).click();
  await card(page, title).first().click();
  await shown(page, seller.name).first().click();
  await expect(page).toHaveURL(`/user/${seller.id}`);
  await expect(button(page, 'Dejar de seguir')).toBeVisible();

  await pressAndConfirm(page, 'Bloquear usuario');
  await expect(button(page, 'Desbloquear')).toBeVisible();
  await expect(button(page, 'Dejar de seguir')).toHaveCount(0);
  await page.goBack();
  await button(page, 'Seguir').click();
  await expect(page.getByText('No puedes seguir a este usuario.')).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL('/');
  await expect(cards).toHaveCount(0);

  await page.goto(`/user/${seller.id}`);
  await button(page, 'Desbloquear').click();
  await expect(button(page, 'Bloquear usuario')).toBeVisible();
  await page.goto(`/search/results?q=${title}`);
  await expect(cards).toHaveCount(1);
});

test('a block from a chat stops messages and offers both ways, until the unblock', async ({
  page,
  context,
  preview,
}) => {
  const title = newWord();
  const seller = await createParty(preview, 'Sofía Vega');
  const { buyer, conversationId, offer } = await arrangeTrade(preview, { seller, title });
  const message = { conversation_id: conversationId, sender_id: seller.id, kind: 'text' };
  const write = () => seller.device.call('POST', '/rest/v1/messages', { ...message, body: 'Hola' });
  await logIn(page, buyer);
  await page.goto(`/chat/${conversationId}`);
  const failure = page.getByText('No pudimos guardar los cambios.');
  await page.route(/blocked_users/, (route) => route.abort());
  await pressAndConfirm(page, 'Bloquear usuario');
  await expect(failure).toBeVisible();
  await page.unrouteAll();
  await pressAndConfirm(page, 'Bloquear usuario');
  await expect(page).not.toHaveURL(/\/chat\//);
  await expect(write()).rejects.toThrow('blocked');
  await expect(offer()).rejects.toThrow('blocked');
  const searched = page.waitForResponse(
    (answer) => answer.url().endsWith('search_listings') && answer.request().method() === 'POST',
  );
  await page.goto(`/search/results?q=${title}`);
  expect(await (await searched).json()).toEqual([]);

  await page.goto('/settings');
  await button(page, /Usuarios bloqueados/).click();
  await expect(shown(page, seller.name)).toBeVisible();
  const unblocking = /blocked_users\?.*blocked_id=eq/;
  let lost = 0;
  page.on('requestfailed', (request) => unblocking.test(request.url()) && lost++);
  await context.setOffline(true);
  await button(page, 'Desbloquear').click();
  // The app asks twice.
  await expect.poll(() => lost).toBe(2);
  await expect(button(page, 'Desbloquear')).toBeEnabled();
  await context.setOffline(false);

  await page.route(unblocking, (route) => route.abort());
  const release = await hold(page, unblocking);
  await button(page, 'Desbloquear').click();
  await button(page, 'Cerrar').click();
  await expect(page).toHaveURL('/settings');
  release();
  await expect(failure).toBeVisible();
  await page.unrouteAll();

  const another = await createParty(preview, 'Tomás Peña');
  const values = "values ($1, $2, now() - interval '1 day')";
  await preview.sql(
    `insert into blocked_users (blocker_id, blocked_id, created_at) ${values}`,
    buyer.id,
    another.id,
  );
  await page.goto('/blocked-users');
  await tapTwice(button(page, 'Desbloquear').first());
  await expect(shown(page, seller.name)).toHaveCount(0);
  await button(page, 'Desbloquear').click();
  await expect(shown(page, 'No has bloqueado a nadie.')).toBeVisible();
  await write();
  await offer();
});
