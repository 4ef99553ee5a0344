import type { BrowserContext, Page } from '@playwright/test';

import type { Preview } from '../scripts/preview';

import { offerListing } from './support/listing-page';
import { button, field } from './support/locators';
import { createPerson, logIn, newEmail, readMessage } from './support/people';
import { hold } from './support/requests';
import { logInSeller, openForm, publishThroughForm, smallPhoto } from './support/selling';
import { expect, test } from './support/test';

const RENEWAL = /grant_type=refresh_token/;

/** A token lives for an hour. */
const passAnHour = ({ clock }: BrowserContext) => clock.setSystemTime(Date.now() + 3_700_000);

/** As when the tab is looked at again. */
const wake = (page: Page) =>
  page.evaluate(
    () => void document.dispatchEvent(new Event('visibilitychange', { bubbles: true })),
  );

async function openDraft(page: Page, preview: Preview) {
  const person = await createPerson(preview);
  const [draft] = await preview.sql<{ id: string }>(
    `insert into listings (seller_id, status, title) values ($1, 'draft', 'Silla') returning id`,
    person.id,
  );
  await logIn(page, person);
  await page.goto(`/listing/${draft!.id}/edit`);
  await expect(field(page, 'Título')).toHaveValue('Silla');
}

test('an open draft outlasts a token that ran out while the network was gone', async ({
  page,
  context,
  preview,
}) => {
  await openDraft(page, preview);
  await field(page, 'Título').fill('Silla de pino');
  await page.route(RENEWAL, (route) => route.abort());
  await passAnHour(context);
  const failed = page.waitForEvent('requestfailed', (request) => RENEWAL.test(request.url()));
  await wake(page);
  await failed;
  await context.setOffline(true);
  await page.unrouteAll();

  const read = page.waitForResponse(/rest\/v1\/listings\?.*draft_data/);
  await context.setOffline(false);
  expect(await (await read).json()).toMatchObject([{ title: 'Silla' }]);
  await expect(field(page, 'Título')).toHaveValue('Silla de pino');
});

test('a form whose session was ended elsewhere is saved after logging in above it', async ({
  page,
  preview,
}) => {
  // A busy browser goes back late: that is no step of the person's, who would be asked about the form.
  await page.addInitScript(() => {
    const go = history.go.bind(history);
    history.go = (steps) => void setTimeout(go, 400, steps);
  });
  const { person, form, expectOnly } = await logInSeller(page, preview);
  const address = `/listing/${await publishThroughForm(page, { title: 'Silla' })}`;
  await button(page, 'Editar').click();
  await form.field('Título').fill('Silla de pino');
  await form.addPhotos(await smallPhoto());
  await preview.sql('delete from auth.sessions where user_id = $1', person.id);

  // The window has stayed in front: only the refused photo tells.
  await form.submit.click();
  await expect(page.getByText('Inicia sesión para continuar')).toBeInViewport();
  await form.submit.click();
  await button(page, 'Iniciar sesión').click();
  await field(page, 'Correo electrónico').fill(person.email);
  await field(page, 'Contraseña').pressSequentially(`${person.password}\n`);
  await expect(page).toHaveURL(`${address}/edit`);
  await form.submit.click();
  await expect(page).toHaveURL(address);
  await expectOnly({ title: 'Silla de pino', status: 'active', photos: 2 });
  await page.goBack();
  await expect(page).toHaveURL('/profile');
});

test('a save that its seller has left, and whose session ends meanwhile, goes on after the next log-in', async ({
  page,
  preview,
}) => {
  const { person, form, expectOnly } = await openForm(page, preview);
  const letGo = await hold(page, /sign-photo-upload/);
  await form.fillIn({ title: 'Silla' });
  await form.submit.click();
  await expect(form.submit).toHaveText(/^Subiendo/);
  await preview.sql('delete from auth.sessions where user_id = $1', person.id);
  await wake(page);
  await page.waitForFunction(
    () => !Object.keys(localStorage).some((key) => /auth-token$/.test(key)),
  );
  await page.goBack();
  await expect(form.submit).toBeHidden();
  letGo();

  await expect(page.getByRole('dialog').getByText('Inicia sesión para continuar')).toBeVisible();
  await form.button('Reintentar').click();
  await button(page, 'Iniciar sesión').click();
  await field(page, 'Correo electrónico').fill(person.email);
  await field(page, 'Contraseña').pressSequentially(`${person.password}\n`);
  await expectOnly({ title: 'Silla', status: 'active', photos: 1 });
});

test('two tabs that wake up together both stay signed in', async ({ page, context, preview }) => {
  await openDraft(page, preview);
  const other = await context.newPage();
  const tabs = [page, other];
  for (const tab of tabs) await tab.goto('/drafts');
  const releases = await Promise.all(tabs.map((tab) => hold(tab, RENEWAL)));
  const asked = Promise.all(tabs.map((tab) => tab.waitForRequest(RENEWAL)));
  await passAnHour(context);
  await Promise.all(tabs.map(wake));
  await asked;
  for (const [index, tab] of tabs.entries()) {
    const read = tab.waitForResponse(/rest\/v1\/listings\?/);
    releases[index]!();
    expect(await (await read).json()).toHaveLength(1);
    await expect(tab.getByText('Silla')).toBeVisible();
  }
});

test('signing out takes no network, also with a token that has run out', async ({
  page,
  context,
  preview,
}) => {
  await logIn(page, await createPerson(preview));
  await page.getByRole('button', { name: 'Configuración' }).click();
  await passAnHour(context);
  await context.setOffline(true);
  await button(page, 'Cerrar sesión').click();
  await expect(page.getByText('Inicia sesión para continuar').first()).toBeVisible();
});

test('one press of Back leads a member past the log-in pages', async ({ page, preview }) => {
  const { address } = await offerListing(preview, { title: 'Bicicleta de ruta' });
  const person = await createPerson(preview);
  await page.goto('/');
  await page.goto(address);
  await button(page, 'Chatear').click();
  await button(page, 'Iniciar sesión').click();
  await field(page, 'Correo electrónico').fill(person.email);
  await field(page, 'Contraseña').pressSequentially(`${person.password}\n`);
  await page.waitForURL('**/profile');
  await page.goBack();
  await expect(page).toHaveURL(address);
  await expect(button(page, 'Chatear')).toBeVisible();
});

test('nor does Back lead into a finished sign-up', async ({ page, preview }) => {
  const { address } = await offerListing(preview, { title: 'Patineta' });
  const email = newEmail();
  await page.goto(address);
  await button(page, 'Chatear').click();
  await button(page, 'Crear cuenta').click();
  await field(page, 'Correo o teléfono').pressSequentially(`${email}\n`);
  await field(page, 'Código de verificación').fill((await readMessage(preview, email)).code!);
  await field(page, 'Tu nombre').pressSequentially('Ana\n');
  await field(page, 'Contraseña').pressSequentially('una-clave-segura\n');
  await page.waitForURL('**/profile');
  await page.goBack();
  await expect(page).toHaveURL(address);

  await page.goto('/login');
  await expect(page).toHaveURL('/profile');
});
