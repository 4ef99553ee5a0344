import type { Page } from '@playwright/test';

import { openDevice, publishListings } from './support/feed-listings';
import { browseFrom, heart, lonelyPlace } from './support/feed-page';
import { createPerson, logIn } from './support/people';
import { expect, test } from './support/test';

/** Notes whether the page ever shows both texts at once, be it for a single frame. */
const watchForBoth = (page: Page, texts: string[]) =>
  page.evaluateHandle((wanted) => {
    const watch = { hasShownBoth: false };
    new MutationObserver(() => {
      watch.hasShownBoth ||= wanted.every((text) => document.body.textContent?.includes(text));
    }).observe(document.body, { subtree: true, childList: true, characterData: true });
    return watch;
  }, texts);

test('every tab follows when one person leaves and another comes', async ({
  page,
  context,
  preview,
}) => {
  test.slow();
  const place = lonelyPlace();
  const [ana, ben] = [await createPerson(preview), await createPerson(preview)];
  const [hers, his] = await publishListings(preview.backend, [
    { title: 'Favorito de Ana', place },
    { title: 'Favorito de Ben', place },
  ]);
  await (await openDevice(preview.backend, ana)).favorite(hers!.id);
  await (await openDevice(preview.backend, ben)).favorite(his!.id);
  await browseFrom(page, place);
  await logIn(page, ana);

  const [favorites, nearby] = [await context.newPage(), await context.newPage()];
  await favorites.goto('/favorites');
  await nearby.goto('/nearby');
  const expectHearts = async (filled?: string) => {
    for (const { title } of [hers!, his!]) {
      await expect(heart(nearby, title)).toHaveAccessibleName(
        title === filled ? /Quitar/ : /^(?!Quitar)/,
      );
    }
  };
  await expect(favorites.getByText(hers!.title)).toBeVisible();
  await expectHearts(hers!.title);
  const watch = await watchForBoth(favorites, [hers!.title, his!.title]);

  await page.getByRole('button', { name: 'Configuración' }).click();
  await page.getByRole('button', { name: 'Cerrar sesión' }).click();
  await expect(favorites.getByText(hers!.title)).toBeHidden();
  await expectHearts();

  await logIn(page, ben);
  await page.getByRole('button', { name: 'Configuración' }).click();
  await expect(page.getByText(ben.email)).toBeVisible();
  await expect(favorites.getByText(his!.title)).toBeVisible();
  await expectHearts(his!.title);
  expect(await watch.jsonValue()).toEqual({ hasShownBoth: false });
});
