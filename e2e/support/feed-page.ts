import type { Page } from '@playwright/test';

import type { Place } from './feed-listings';

let places = 0;

/** A spot in the ocean with nothing near it, so that the nearby tab shows only a journey's own listings. */
export function lonelyPlace(): Place {
  places += 1;
  return { lat: 2 * (places % 25) - 50, lng: 2 * Math.floor(places / 25) - 170 };
}

export const browseFrom = (page: Page, place: Place) =>
  page.addInitScript(
    (record) => {
      if (!localStorage.getItem('brivola.location'))
        localStorage.setItem('brivola.location', record);
    },
    JSON.stringify({
      location: { ...place, label: 'Isla', cityId: null },
      locationSource: 'manual',
    }),
  );

/** A listing's card or row. Its name goes on with its price. */
export function card(page: Page, title: string) {
  const literal = title.replace(/[^\p{L}\d ]/gu, '\\$&');
  return page.getByRole('button', { name: new RegExp(`^${literal}, (\\$|Gratis)`) });
}

export const heart = (page: Page, title: string) =>
  card(page, title)
    .locator('..')
    .getByRole('button', { name: /favorito/ });

/** The scrolling part of the grid on show. */
export const grid = (page: Page) => page.getByTestId('listing-grid').filter({ visible: true });

export const scrollTop = (page: Page) => grid(page).evaluate((list) => list.scrollTop);

/** Scrolls half a window a frame, and answers the titles of the cards that passed. */
export const scrollOn = (page: Page, steps: number) =>
  grid(page).evaluate(async (list, count) => {
    const titles = new Set<string>();
    for (let step = 0; step < count; step++) {
      for (const each of Array.from(list.querySelectorAll('button[aria-label^="Cosa"]'))) {
        titles.add(each.getAttribute('aria-label')!.split(',')[0]!);
      }
      list.scrollTop += list.clientHeight / 2;
      await new Promise((resolve) => setTimeout(() => requestAnimationFrame(resolve), 30));
    }
    return [...titles];
  }, steps);
