import { randomInt } from 'node:crypto';

import type { Page } from '@playwright/test';

import type { Place } from './feed-listings';

/** A spot in the ocean with nothing near it, so that the nearby tab shows only a journey's own listings. */
export const lonelyPlace = (): Place => ({ lat: randomInt(-50, 0), lng: randomInt(-170, -90) });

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

export const card = (page: Page, title: string) =>
  page.getByRole('button', { name: title, exact: true });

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
        titles.add(each.getAttribute('aria-label')!);
      }
      list.scrollTop += list.clientHeight / 2;
      await new Promise((resolve) => setTimeout(() => requestAnimationFrame(resolve), 30));
    }
    return [...titles];
  }, steps);

type Fiber = {
  child: Fiber | null;
  sibling: Fiber | null;
  alternate: Fiber | null;
  flags: number;
  type: unknown;
  memoizedProps: { id?: string; title?: string; priceMxn?: number } | null;
};

/** Listens to React as its developer tools do; answers the cards drawn again since it was last asked. */
export async function watchRedraws(page: Page) {
  await page.addInitScript(() => {
    const PERFORMED_WORK = 1;
    const redrawn = new Set<string>();
    function visit(fiber: Fiber | null, title?: string) {
      for (; fiber; fiber = fiber.sibling) {
        const props = fiber.memoizedProps;
        const owner = props?.id && props.priceMxn !== undefined ? props.title : title;
        if (owner && fiber.flags & PERFORMED_WORK) redrawn.add(owner);
        if (fiber.child !== fiber.alternate?.child) visit(fiber.child, owner);
      }
    }
    Object.assign(window, {
      redrawn,
      __REACT_DEVTOOLS_GLOBAL_HOOK__: {
        supportsFiber: true,
        inject: () => 1,
        onCommitFiberRoot: (_: number, root: { current: Fiber }) => visit(root.current),
      },
    });
  });
  return () =>
    page.evaluate(() => {
      const { redrawn } = window as unknown as { redrawn: Set<string> };
      const titles = [...redrawn];
      redrawn.clear();
      return titles;
    });
}
