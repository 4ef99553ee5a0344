import type { Page } from '@playwright/test';

import { storeCovers } from './support/feed-covers';
import { numberedOffers, publishListings } from './support/feed-listings';
import { browseFrom, card, grid, lonelyPlace, scrollOn, scrollTop } from './support/feed-page';
import { nextFrames } from './support/gallery';
import { button } from './support/locators';
import { hold } from './support/requests';
import { expect, test } from './support/test';

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const hearts = (page: Page) => page.locator('[data-testid="listing-grid"] [aria-pressed]');

async function scrollTo(page: Page, title: string) {
  const passed = new Set<string>();
  await expect(async () => {
    for (const each of await scrollOn(page, 6)) passed.add(each);
    expect(passed.has(title)).toBe(true);
  }).toPass({ intervals: [0], timeout: 50_000 });
  return passed;
}

test('the next start shows the first page without the backend', async ({ page, preview }) => {
  await publishListings(preview.backend, numberedOffers(2));
  await page.goto('/');
  const stored = () => page.evaluate(() => localStorage.getItem('brivola:home-snapshot:v2'));
  await expect.poll(stored).toContain('"slug"');
  const { listings } = JSON.parse((await stored())!) as { listings: { title: string }[] };

  await page.route(`${preview.backend.url}/**`, (route) => route.abort());
  await page.reload();
  await expect(card(page, listings[0]!.title).first()).toBeVisible();
  await expect(button(page, 'Ver todo')).toBeAttached();

  await tab(page, 'Nuevos').click();
  await expect(button(page, 'Reintentar')).toBeVisible();
  await page.unrouteAll();
  await button(page, 'Reintentar').click();
  await expect(card(page, 'Cosa 2').first()).toBeVisible();
});

test('a tab chosen without a network says so, and fills when it is back', async ({
  page,
  context,
  preview,
}) => {
  await publishListings(preview.backend, [{ title: 'Lámpara recién llegada' }]);
  await page.goto('/');
  await expect(hearts(page).first()).toBeVisible();
  await tab(page, 'Siguiendo').click();
  await expect(page.getByText('Inicia sesión para ver a quienes sigues')).toBeVisible();

  await context.setOffline(true);
  await tab(page, 'Nuevos').click();
  await expect(button(page, 'Reintentar')).toBeVisible();
  await context.setOffline(false);
  await expect(card(page, 'Lámpara recién llegada')).toBeVisible();
});

test('a home that was left open shows at its top what has come since', async ({
  page,
  preview,
}) => {
  const passHours = (hours: number) => page.clock.setFixedTime(Date.now() + hours * 3_600_000);
  /** Again until it shows: the chosen tab may still be fading in. */
  const untilShown = (title: string, act: () => Promise<unknown>) =>
    expect(async () => {
      await act();
      await expect(card(page, title)).toBeVisible({ timeout: 1000 });
    }).toPass();

  await page.goto('/');
  await tab(page, 'Nuevos').click();
  await expect(hearts(page).first()).toBeVisible();
  await publishListings(preview.backend, [{ title: 'Farol de anoche' }]);
  await passHours(10);
  await untilShown('Farol de anoche', () =>
    page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))),
  );

  await publishListings(preview.backend, [{ title: 'Farol de hoy' }]);
  await passHours(11);
  await untilShown('Farol de hoy', () => page.getByRole('tab', { name: 'Inicio' }).click());
});

test('a feed stays under whoever comes back to its window and scrolls on', async ({
  page,
  preview,
}) => {
  const place = lonelyPlace();
  await publishListings(preview.backend, numberedOffers(60, place));
  await page.setViewportSize({ width: 1280, height: 860 });
  await browseFrom(page, place);
  await page.goto('/nearby');
  await scrollTo(page, 'Cosa 60');
  await grid(page).evaluate((list) => (list.scrollTop = 0));
  await expect(card(page, 'Cosa 1')).toBeVisible();

  await page.evaluate("dispatchEvent(new Event('blur'))");
  await page.clock.setFixedTime(Date.now() + 120_000);
  const release = await hold(page, /search_listings/);
  const asked = page.waitForRequest(/search_listings/);
  await page.evaluate("dispatchEvent(new Event('focus'))");
  const answered = (await asked).response();
  const places = await grid(page).evaluateHandle((list) => {
    list.scrollTop = 4000;
    const seen: number[] = [];
    list.addEventListener('scroll', () => seen.push(list.scrollTop));
    return seen;
  });
  await nextFrames(page);
  release();
  await (await answered)!.finished();
  await nextFrames(page, 30);
  expect(await places.evaluate((seen) => Math.min(...seen))).toBe(4000);
});

test('nearby goes on to its end after a new radius and a failed page', async ({
  page,
  preview,
}) => {
  const place = lonelyPlace();
  await publishListings(preview.backend, numberedOffers(70, place));
  await browseFrom(page, place);
  await page.goto('/nearby');
  await scrollTo(page, 'Cosa 30');

  let isFailing = true;
  await page.route('**/rpc/search_listings', (route) =>
    isFailing && route.request().postDataJSON()?.p_offset === 40 ? route.abort() : route.continue(),
  );
  await grid(page).evaluate((list) => (list.scrollTop = 0));
  await button(page, '30 km').click();
  const before = new Set<string>();
  await expect(async () => {
    for (const each of await scrollOn(page, 6)) before.add(each);
    expect(await button(page, 'Reintentar').isVisible()).toBe(true);
  }).toPass({ intervals: [0], timeout: 50_000 });
  await button(page, 'Reintentar').scrollIntoViewIfNeeded();
  isFailing = false;
  await button(page, 'Reintentar').click();
  const after = await scrollTo(page, 'Cosa 70');
  expect(new Set([...before, ...after]).size).toBe(70);
});

test('a mouse reaches the tiles that the rail hides', async ({ page }) => {
  await page.setViewportSize({ width: 700, height: 800 });
  await page.goto('/');
  const seeAll = button(page, 'Ver todo');
  await expect(seeAll).toBeAttached();
  await expect(seeAll).not.toBeInViewport();
  await expect(page.getByTestId('rail-left')).toHaveCount(0);

  await page.getByTestId('rail-right').click();
  await expect(page.getByTestId('rail-right')).toHaveCount(0);
  await expect(seeAll).toBeInViewport();
  await page.getByTestId('rail-left').click();
  await expect(seeAll).not.toBeInViewport();
});

test('a radius chosen without a network does not keep the cards of the one before', async ({
  page,
  context,
  preview,
}) => {
  const place = lonelyPlace();
  await publishListings(preview.backend, numberedOffers(1, place));
  await browseFrom(page, place);
  await page.goto('/nearby');
  await expect(card(page, 'Cosa 1').first()).toBeVisible();

  await context.setOffline(true);
  await button(page, '5 km').click();
  await expect(button(page, 'Reintentar')).toBeVisible();
  await expect(card(page, 'Cosa 1')).toHaveCount(0);
  await context.setOffline(false);
  await expect(card(page, 'Cosa 1').first()).toBeVisible();
});

test('an empty neighbourhood offers a wider radius, which is kept', async ({ page, preview }) => {
  const place = lonelyPlace();
  const far = { ...place, lat: place.lat + 0.18 };
  await publishListings(preview.backend, [{ title: 'Lancha', priceMxn: 0, place: far }]);
  await browseFrom(page, place);
  await page.goto('/nearby');
  await expect(page.getByText('No hay anuncios en 10 km')).toBeVisible();
  await button(page, 'Buscar en 30 km').click();
  await expect(card(page, 'Lancha')).toContainText(/20 km.*Gratis/);
  await page.reload();
  await expect(card(page, 'Lancha')).toBeVisible();
});

test('a feed waits where it was left, without growing behind the open listing', async ({
  page,
  preview,
}) => {
  const place = lonelyPlace();
  await storeCovers(
    preview.backend,
    await publishListings(preview.backend, numberedOffers(80, place)),
  );
  await browseFrom(page, place);
  await page.goto('/nearby');
  await scrollTo(page, 'Cosa 45');
  await card(page, 'Cosa 45').scrollIntoViewIfNeeded();
  await card(page, 'Cosa 45').hover();
  const left = await scrollTop(page);
  const mounted = await hearts(page).count();

  await grid(page).evaluate((list) => list.setAttribute('data-first-visit', 'yes'));
  await card(page, 'Cosa 45').click();
  await page.waitForURL('**/listing/*');
  await expect(card(page, 'Cosa 45')).toBeHidden();
  await page.evaluate(() => new Promise((drawn) => requestIdleCallback(drawn)));
  expect(await hearts(page).count()).toBeLessThan(mounted + 20);

  await page.goBack();
  await expect(card(page, 'Cosa 45')).toBeInViewport();
  await expect.poll(() => scrollTop(page)).toBe(left);
  await expect(grid(page)).toHaveAttribute('data-first-visit');

  await page.getByText('Cerca', { exact: true }).click();
  await expect.poll(() => scrollTop(page)).toBe(0);
});

test('cards keep apart and fill the view after a jump and in a narrower window', async ({
  page,
  preview,
}) => {
  const place = lonelyPlace();
  const offers = numberedOffers(50, place).map((offer, index) => ({
    ...offer,
    cover: [600, 480 + ((index * 70) % 270)] as [number, number],
  }));
  await publishListings(preview.backend, offers);
  await browseFrom(page, place);
  await page.setViewportSize({ width: 600, height: 800 });
  await page.goto('/nearby');

  /** The spaces between the visible cards of a column, each size once. */
  const gaps = () =>
    grid(page).evaluate((list) => {
      const boxes = Array.from(list.querySelectorAll('button[aria-label^="Cosa"]'))
        .map((each) => each.getBoundingClientRect())
        .filter(({ top, bottom }) => bottom > 0 && top < innerHeight)
        .sort((a, b) => a.left - b.left || a.top - b.top);
      const spaces = boxes.flatMap((box, index) => {
        const above = boxes[index - 1];
        return above?.left === box.left ? Math.round(box.top - above.bottom) : [];
      });
      return [...new Set(spaces)];
    });

  await expect(async () => {
    await grid(page).evaluate((list) => (list.scrollTop = list.scrollHeight));
    await expect(card(page, 'Cosa 50')).toBeInViewport({ timeout: 200 });
  }).toPass({ intervals: [0], timeout: 50_000 });
  await expect.poll(gaps).toEqual([8]);

  await page.setViewportSize({ width: 360, height: 800 });
  await grid(page).evaluate((list) => (list.scrollTop = 0));
  await expect(card(page, 'Cosa 1')).toBeInViewport();
  await expect.poll(gaps).toEqual([8]);
});

test('keys meet the cards in the feed’s order, and the focus survives scrolling', async ({
  page,
  preview,
}) => {
  const place = lonelyPlace();
  await publishListings(preview.backend, numberedOffers(50, place));
  await browseFrom(page, place);
  await page.goto('/nearby');
  await card(page, 'Cosa 1').focus();

  async function walk(key: string, numbers: number[]) {
    for (const number of numbers) {
      // Each card has its heart.
      for (let stop = 0; stop < 2; stop++) await page.keyboard.press(key);
      await expect(card(page, `Cosa ${number}`)).toBeFocused();
      await page.evaluate(() => new Promise(requestAnimationFrame));
    }
  }
  const onwards = Array.from({ length: 39 }, (_, index) => index + 2);
  await walk('Tab', onwards);
  await walk('Shift+Tab', onwards.slice(0, -1).reverse());

  await scrollTo(page, 'Cosa 50');
  await expect(card(page, 'Cosa 2')).toBeFocused();
});

test('nearby does not call a radius empty while it is still looking', async ({ page }) => {
  await browseFrom(page, lonelyPlace());
  await page.goto('/nearby');
  await expect(page.getByText('No hay anuncios en 10 km')).toBeVisible();
  const release = await hold(page, /search_listings/);
  await button(page, 'Buscar en 30 km').click();
  await expect(grid(page).getByRole('progressbar').last()).toBeVisible();
  await expect(page.getByText(/No hay anuncios/)).toHaveCount(0);
  release();
  await expect(page.getByText('No hay anuncios en 30 km')).toBeVisible();
});

test('a turned tablet finds the top bar scrolled away with the cards', async ({
  page,
  preview,
}) => {
  await publishListings(preview.backend, numberedOffers(20));
  await page.setViewportSize({ width: 1024, height: 768 });
  await page.goto('/');
  await expect(hearts(page).first()).toBeVisible();
  await scrollOn(page, 2);
  await page.setViewportSize({ width: 768, height: 1024 });
  await expect(tab(page, 'Cerca')).toBeVisible();
  await expect(button(page, 'Notificaciones')).not.toBeInViewport();
});

test('the top bar that has scrolled away stays away when a listing closes', async ({
  page,
  preview,
}) => {
  await publishListings(preview.backend, numberedOffers(20));
  await page.goto('/');
  await expect(hearts(page).first()).toBeVisible();
  await scrollOn(page, 2);
  await expect(button(page, 'Notificaciones')).not.toBeInViewport();
  await page.getByRole('button', { name: /^Cosa/ }).filter({ visible: true }).last().click();
  await page.waitForURL('**/listing/*');

  const bellPlaces = await page.evaluateHandle(() => {
    const places = new Set<number>();
    (function look() {
      const bell = document.querySelector('[aria-label^="Notificaciones"]')!;
      const { width, bottom } = bell.getBoundingClientRect();
      if (width > 0) places.add(Math.round(bottom));
      requestAnimationFrame(look);
    })();
    return places;
  });
  await page.goBack();
  await expect.poll(() => bellPlaces.evaluate(({ size }) => size)).toBeGreaterThan(0);
  expect(await bellPlaces.evaluate((places) => Math.max(...places))).toBeLessThanOrEqual(0);
});

test('a trusted seller’s name can be read on a narrow card, also without the picture', async ({
  page,
  preview,
}) => {
  const place = lonelyPlace();
  await publishListings(preview.backend, numberedOffers(1, place));
  await browseFrom(page, place);
  const seller = {
    seller_display_name: 'Renata Ortiz',
    seller_avatar_url: 'avatars/lost.jpg',
    seller_rating_count: 9,
    seller_positive_count: 9,
  };
  await page.route('**/rpc/search_listings', async (route) => {
    const response = await route.fetch();
    const rows = (await response.json()) as object[];
    await route.fulfill({ response, json: rows.map((row) => ({ ...row, ...seller })) });
  });
  await page.setViewportSize({ width: 360, height: 800 });
  await page.goto('/nearby');
  await expect(card(page, 'Cosa 1')).toContainText('100');
  await expect(page.getByText('RO', { exact: true })).toBeVisible();
  const name = page.getByText('Renata Ortiz');
  expect(await name.evaluate((line) => line.scrollWidth - line.clientWidth)).toBe(0);
});
