import { publishListings } from './support/feed-listings';
import { createPerson, logIn } from './support/people';
import { closeWith, control, newWord, shownNumbers } from './support/search-page';
import { expect, test } from './support/test';

test('a guest is asked to sign in first', async ({ page }) => {
  await page.goto('/search/results?q=bici');
  await control(page, 'Guardar búsqueda').click();
  await expect(page).toHaveURL('/welcome');
});

test('a search is saved, tells of a new match, reopens, falls silent and is deleted', async ({
  page,
  preview,
}) => {
  const word = newWord();
  const person = await createPerson(preview);
  const stored = () =>
    preview.sql('select label, notify from saved_searches where user_id = $1', person.id);
  await logIn(page, person);
  await page.goto(`/search/results?q=${word}&maxPrice=500&radiusKm=10`);
  await control(page, 'Guardar búsqueda').click();
  const summary = `“${word}” · ≤ $500 · 10 km`;
  await expect(page.getByText(summary)).toBeVisible();
  const label = page.getByRole('textbox', { name: 'Nombre de la búsqueda' });
  await expect(label).toHaveValue(word);
  await expect(label).toBeFocused();
  await label.fill(' Gangas ');
  await control(page, 'Guardar').dblclick();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(await stored()).toEqual([{ label: 'Gangas', notify: true }]);

  await publishListings(preview.backend, [
    { title: `${word} 1`, priceMxn: 500 },
    { title: `${word} 2`, priceMxn: 501 },
  ]);
  await page.goto('/notifications');
  await expect(
    page.getByText('1 artículo nuevo para tu búsqueda guardada «Gangas».'),
  ).toBeVisible();

  await page.goto('/saved-searches');
  await expect(control(page, 'Abrir Gangas')).toContainText(summary);
  await control(page, 'Abrir Gangas').click();
  await expect.poll(() => shownNumbers(page, word)).toEqual([1]);
  await control(page, 'Guardada').click();
  await page.getByRole('switch').click();
  await expect.poll(stored).toEqual([{ label: 'Gangas', notify: false }]);
  await control(page, 'Eliminar búsqueda').click();
  await expect(page.getByText('Todavía no guardas búsquedas').last()).toBeVisible();
  await expect.poll(stored).toEqual([]);
});

test('a save fails in the sheet without a network, and a lost answer saves it only once', async ({
  page,
  preview,
}) => {
  const person = await createPerson(preview);
  const failure = page.getByText('No pudimos guardar la búsqueda.');
  await logIn(page, person);
  await page.goto('/search/results?q=bici');
  await control(page, 'Guardar búsqueda').click();
  await page.context().setOffline(true);
  await control(page, 'Guardar').click();
  await expect(failure).toBeVisible();
  await page.context().setOffline(false);

  await page.route('**/saved_searches?*', async (route) => {
    if (route.request().method() !== 'POST') return route.continue();
    await route.fetch();
    await route.abort();
  });
  await control(page, 'Guardar').click();
  await expect(page.getByLabel('Guardada', { exact: true })).toBeAttached();
  await expect(failure).toHaveCount(0);
  await closeWith(page, 'Guardar');
  expect(
    await preview.sql('select label from saved_searches where user_id = $1', person.id),
  ).toEqual([{ label: 'bici' }]);
});

test('a double tap deletes one search, not the one that moves up as well', async ({
  page,
  preview,
}) => {
  const person = await createPerson(preview);
  await preview.sql(
    `insert into saved_searches (user_id, label, notify) select $1, 'Cosa ' || n, true from generate_series(1, 20) as n`,
    person.id,
  );
  await logIn(page, person);
  await page.goto('/saved-searches');
  const limitHint = page.getByText('Puedes guardar hasta 20 búsquedas.');
  const deleteButtons = page.getByRole('button', { name: 'Eliminar búsqueda' });
  await expect(limitHint).toBeAttached();
  await page.clock.setFixedTime(Date.now());
  await deleteButtons.first().dblclick({ delay: 40 });
  await expect(limitHint).toHaveCount(0);
  await expect(deleteButtons).toHaveCount(19);
});
