import type { Locator, Page } from '@playwright/test';

import { writeAs } from './support/chat';
import { arrangeTrade, createParty } from './support/deal-calls';
import { grid } from './support/feed-page';
import { button } from './support/locators';
import { createPerson, logIn } from './support/people';
import { expect, test } from './support/test';

/** What has the focus, and whether it can be seen: nothing lies over the part that the window shows. */
const focusedStop = (page: Page) =>
  page.evaluate(() => {
    const element = document.activeElement!;
    const { left, top, right, bottom } = element.getBoundingClientRect();
    const x = (Math.max(left, 0) + Math.min(right, innerWidth)) / 2;
    const y = (Math.max(top, 0) + Math.min(bottom, innerHeight)) / 2;
    const drawn = document.elementFromPoint(x, y);
    const isShown = element.contains(drawn) || drawn?.contains(element);
    return `${isShown ? 'shown' : 'hidden'}: ${element.ariaLabel ?? element.textContent}`;
  });

/** Further than any way that a patient person takes. */
const MOST_STOPS = 60;

async function tabTo(target: Locator) {
  const page = target.page();
  await target.waitFor();
  for (let stop = 0; stop < MOST_STOPS; stop++) {
    await page.keyboard.press('Tab');
    await expect.poll(() => focusedStop(page)).toMatch(/^shown/);
    if (await target.evaluate((element) => element === document.activeElement)) return;
  }
  throw new Error(`The keys never came to ${target}`);
}

async function follow(target: Locator) {
  await tabTo(target);
  await target.page().keyboard.press('Enter');
}

const tab = (page: Page, name: string) => page.getByRole('tab', { name });

const WINDOWS = [
  {
    name: 'narrow',
    width: 412,
    async leaveHome(page: Page) {
      await follow(tab(page, 'Cerca'));
      await expect(page).toHaveURL('/nearby');
      await follow(tab(page, 'Perfil'));
    },
    home: (page: Page) => tab(page, 'Inicio'),
  },
  {
    name: 'wide',
    width: 1280,
    async leaveHome(page: Page) {
      await follow(button(page, 'Chats'));
      await expect(page).toHaveURL('/chats');
      await follow(page.getByRole('link', { name: 'Mi perfil' }));
      await expect(page).toHaveURL('/profile');
      await follow(button(page, 'Iniciar sesión'));
      await expect(page).toHaveURL('/welcome');
    },
    home: (page: Page) => page.getByRole('link', { name: 'Inicio' }),
  },
];

test.describe.configure({ timeout: 120_000 });

for (const { name, width, leaveHome, home } of WINDOWS) {
  test(`keys alone lead through a ${name} window, and stop only at what is shown`, async ({
    page,
    preview,
  }) => {
    const { email, password } = await createPerson(preview);
    await page.setViewportSize({ width, height: 860 });
    await page.goto('/');
    await grid(page).getByRole('button', { name: /, \$/ }).first().waitFor();

    await leaveHome(page);
    await follow(button(page, 'Iniciar sesión'));
    await tabTo(page.getByTestId('login-identifier'));
    await page.keyboard.type(email);
    await tabTo(page.getByTestId('login-password'));
    await page.keyboard.type(password);
    await page.keyboard.press('Enter');
    await expect(page).toHaveURL('/profile');

    await follow(home(page));
    await expect(page).toHaveURL('/');
    const card = grid(page).getByRole('button', { name: /, \$/ }).nth(1);
    await follow(card);
    await follow(page.getByLabel(/^Volver/));
    await expect(card).toBeFocused();
    await page.keyboard.press('Enter');
    await expect(page).toHaveURL(/\/listing\//);
    await tabTo(button(page, 'Chatear'));
  });
}

test('keys follow the chats as they stand, also once news has moved one up', async ({
  page,
  preview,
}) => {
  const seller = await createParty(preview, 'Sofía Vega');
  const buyer = await createParty(preview, 'Bruno Cano');
  const ids: string[] = [];
  for (const text of ['Uno', 'Dos', 'Tres']) {
    const { conversationId } = await arrangeTrade(preview, { seller, buyer });
    await writeAs(seller, conversationId, text);
    ids.push(conversationId);
  }
  await logIn(page, buyer);
  await page.goto('/chats');
  await tabTo(button(page, /Dos/));
  await writeAs(seller, ids[0]!, 'Nuevo');
  const moved = button(page, /:\d\d.*Nuevo/);
  await moved.waitFor();
  for (const chat of [button(page, /Dos/), button(page, /Tres/), moved]) {
    await expect(chat).toBeFocused();
    await page.keyboard.press('Shift+Tab');
  }
});
