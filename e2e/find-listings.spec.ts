import type { Preview } from '../scripts/preview';

import { publishListings } from './support/feed-listings';
import { grid, scrollTop } from './support/feed-page';
import { closeWith, control, newWord, shownNumbers, watchSearches } from './support/search-page';
import { expect, test } from './support/test';

/** Listings "<word> 1" at $100, "<word> 2" at $200 and so on; the even ones are in Guadalajara. */
async function stock(preview: Preview, count: number) {
  const word = newWord();
  await publishListings(
    preview.backend,
    Array.from({ length: count }, (_, at) => ({
      title: `${word} ${at + 1}`,
      priceMxn: 100 * (at + 1),
    })),
  );
  await preview.sql(
    `update listings set city_id = (select id from cities where name = 'Guadalajara')
     where title like $1 and price_mxn % 200 = 0`,
    `${word} %`,
  );
  return word;
}

test('a buyer types a term, then sorts and narrows the results', async ({ page, preview }) => {
  const word = await stock(preview, 4);
  const shown = () => shownNumbers(page, word);
  const searches = watchSearches(page);
  await page.goto('/search');
  await page.getByRole('textbox').fill(`  ${word.toUpperCase()} `);
  await page.keyboard.press('Enter');
  await expect.poll(shown).toEqual([4, 3, 2, 1]);

  await control(page, 'Precio').click();
  await expect.poll(shown).toEqual([1, 2, 3, 4]);

  await control(page, 'Zona').click();
  await expect(control(page, 'Ver 4 resultados')).toBeVisible();
  await page.getByRole('textbox', { name: 'Busca tu ciudad' }).fill('guadalaj');
  await control(page, 'Guadalajara, Jalisco').click();
  await closeWith(page, 'Ver 2 resultados');
  await expect.poll(shown).toEqual([2, 4]);
  await expect(control(page, 'Zona')).toContainText('Guadalajara, Jal.');
  expect(searches.filter((search) => search.p_city_id)).toHaveLength(1);

  await control(page, 'Filtros').click();
  await page.getByRole('textbox', { name: 'Precio máx.' }).fill('$3,00');
  await closeWith(page, 'Aplicar');
  await expect.poll(shown).toEqual([2]);

  await control(page, 'Filtros').click();
  await control(page, 'Restablecer').click();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(control(page, 'Filtros')).toHaveAttribute('aria-pressed', 'true');

  await control(page, 'Categoría').click();
  await control(page, 'Muebles').click();
  await closeWith(page, 'Aplicar');
  await expect(page.getByText('No encontramos resultados')).toBeVisible();
  await control(page, 'Limpiar filtros').click();
  await expect.poll(shown).toEqual([1, 2, 3, 4]);
});

test("the capital is chosen together with its boroughs' listings", async ({ page, preview }) => {
  const word = await stock(preview, 3);
  await preview.sql(
    `update listings set city_id = (select id from cities where name = 'Coyoacán') where title = $1`,
    `${word} 3`,
  );
  await page.goto(`/search/results?q=${word}`);
  await control(page, 'Zona').click();
  await control(page, 'Ciudad de México, Ciudad de México').click();
  await closeWith(page, 'Ver 2 resultados');
  await expect.poll(() => shownNumbers(page, word)).toEqual([3, 1]);
});

test('each search begins at its top, and the way back leads to where it was left', async ({
  page,
  preview,
}) => {
  const [first, second] = [await stock(preview, 24), await stock(preview, 24)];
  const searchFor = async (word: string) => {
    await page.getByRole('textbox').fill(word);
    await page.keyboard.press('Enter');
    await expect.poll(() => shownNumbers(page, word)).toContain(24);
  };
  const scroll = async (distance: number) => {
    await grid(page).hover();
    await page.mouse.wheel(0, distance);
    await expect.poll(() => scrollTop(page)).toBe(distance);
  };
  await page.goto('/search');
  await searchFor(first);
  await scroll(1500);

  await page.getByRole('search').click();
  await searchFor(second);
  expect(await scrollTop(page)).toBe(0);
  await scroll(900);
  await grid(page).getByRole('button', { name: second }).nth(6).click();
  await page.waitForURL('**/listing/*');
  await page.goBack();
  await expect.poll(() => scrollTop(page)).toBe(900);
});

test('terms typed on two entry screens are all remembered, until they are cleared', async ({
  page,
}) => {
  async function searchFor(term: string) {
    await page.getByRole('textbox').fill(term);
    await page.keyboard.press('Enter');
    await expect(page.getByRole('search', { name: term })).toBeVisible();
  }
  await page.goto('/search');
  await searchFor('uno');
  await page.getByRole('search').click();
  await expect(page.getByRole('textbox')).toHaveValue('uno');
  await control(page, 'Limpiar búsqueda').click();
  await expect(page.getByRole('textbox')).toBeFocused();
  await searchFor('dos');
  await control(page, 'Volver').click();
  await searchFor('tres');

  await page.goto('/search');
  await expect(page.getByRole('button', { name: /^(uno|dos|tres)$/ })).toHaveText([
    'tres',
    'dos',
    'uno',
  ]);
  await control(page, 'Limpiar').click();
  await expect(page.getByText('Búsquedas recientes')).toHaveCount(0);
});

test('no term and no nonsense in the address ends in an error', async ({ page }) => {
  const searches = watchSearches(page);
  const empty = page.getByText('No encontramos resultados');
  for (const term of [`"o'j" 100%25 _\\ 🚲&x=#`, 'ñ'.repeat(500)]) {
    await page.goto('/search');
    await page.getByRole('textbox').fill(term);
    await page.keyboard.press('Enter');
    await expect(empty).toBeVisible();
    expect(searches.at(-1)?.p_query).toBe(term);
    await page.reload();
    await expect(empty).toBeVisible();
    expect(searches.at(-1)?.p_query).toBe(term);
  }
  await page.goto(
    '/search/results?q=zz%00qq&q=b&categoryId=abc&cityId=1e99&stateName=%00x&radiusKm=7&minPrice=1e30&maxPrice=-1',
  );
  await expect(empty).toBeVisible();
});

test('without a network a changed search says so, and comes when it is back', async ({
  page,
  preview,
}) => {
  const word = await stock(preview, 2);
  await page.goto(`/search/results?q=${word}`);
  await expect.poll(() => shownNumbers(page, word)).toEqual([2, 1]);
  await page.context().setOffline(true);
  await page.waitForFunction(() => !navigator.onLine);

  await control(page, 'Zona').click();
  await expect(page.getByRole('alert')).toHaveText('No pudimos cargar esta sección');
  await control(page, '30 km').click();
  await closeWith(page, 'Ver resultados');
  await expect(grid(page).getByText('No pudimos cargar esta sección')).toBeVisible();
  expect(await shownNumbers(page, word)).toEqual([]);

  await page.context().setOffline(false);
  await expect.poll(() => shownNumbers(page, word)).toEqual([2, 1]);
});

test.describe('in a wide window', () => {
  test.use({ viewport: { width: 1280, height: 800 } });

  test('count, cards and chips agree through all pages, also when an answer comes late', async ({
    page,
    preview,
  }) => {
    const word = await stock(preview, 25);
    const shown = () => shownNumbers(page, word);
    const count = page.getByRole('status').filter({ hasText: word });
    await page.goto(`/search/results?q=${word}`);
    await expect(count).toHaveText(`25 resultados para «${word}»`);

    const seen = new Set<number>();
    await expect(async () => {
      for (const number of await shown()) seen.add(number);
      await grid(page).evaluate((list) => list.scrollBy(0, list.clientHeight));
      expect(seen.size).toBe(25);
    }).toPass({ intervals: [100] });

    let answer = () => {};
    const answered = new Promise<void>((resolve) => (answer = resolve));
    const isSlow = (request: { postData(): string | null }) =>
      Boolean(request.postData()?.includes('"p_min_price":200,'));
    await page.route('**/search_listings', async (route) => {
      if (isSlow(route.request())) await answered;
      await route.continue();
    });
    const minimum = page.getByRole('textbox', { name: 'Precio mínimo' });
    await Promise.all([page.waitForRequest(isSlow), minimum.fill('200')]);
    await expect(count).toContainText('25 resultados');
    await minimum.fill('2300');
    await expect(count).toContainText('3 resultados');
    await Promise.all([page.waitForResponse((response) => isSlow(response.request())), answer()]);
    await expect.poll(() => scrollTop(page)).toBe(0);

    await control(page, 'Ordenar por').click();
    await closeWith(page, 'Menor precio');
    await expect.poll(shown).toEqual([23, 24, 25]);

    const sidebar = page.getByTestId('search-sidebar');
    await sidebar.getByRole('button', { name: 'Muebles' }).click();
    await expect(count).toContainText('0 resultados');
    await grid(page).getByRole('button', { name: 'Muebles' }).click();
    await closeWith(page, 'Muebles');
    await expect(count).toContainText('3 resultados');

    await page.setViewportSize({ width: 899, height: 800 });
    await expect(control(page, 'Filtros')).toHaveAttribute('aria-pressed', 'true');
    await page.setViewportSize({ width: 1280, height: 800 });
    await control(page, 'Limpiar: ≥ $2,300').click();
    await expect(minimum).toHaveValue('');
    await expect(count).toContainText('25 resultados');
  });

  test("a term in the header's field starts a search of its own", async ({ page, preview }) => {
    const word = await stock(preview, 1);
    await page.goto('/search/results?q=nada&maxPrice=0');
    await page.getByRole('textbox', { name: '¿Qué estás buscando?' }).fill(word);
    await page.keyboard.press('Enter');
    await expect(page.getByText(`1 resultado para «${word}»`)).toBeVisible();
    await expect(page.getByRole('textbox', { name: 'Precio máx.' })).toHaveValue('');
  });
});
