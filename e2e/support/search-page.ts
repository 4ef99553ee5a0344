import { randomUUID } from 'node:crypto';

import type { Page } from '@playwright/test';

import { grid } from './feed-page';
import { button } from './locators';
import { watchCalls } from './requests';
import { expect } from './test';

/** A word that only this journey's listings have. */
export const newWord = () => `w${randomUUID().slice(0, 8)}`;

/** The button of this name in what lies on top. */
export const control = (page: Page, name: string | RegExp) => button(page, name).last();

/** Presses what closes a panel, menu or sheet, and waits until it has gone. */
export async function closeWith(page: Page, name: string | RegExp) {
  const choice = page.getByRole('menuitem', { name, exact: true });
  await control(page, name).or(choice).last().click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

/** The numbers of the drawn cards called "<word> <number>", in the order in which they are read. */
export const shownNumbers = (page: Page, word: string) =>
  grid(page)
    .locator(`button[aria-label^="${word} "]`)
    .evaluateAll((cards) =>
      cards
        .map((card) => ({ label: card.ariaLabel!, box: card.getBoundingClientRect() }))
        .sort((a, b) => Math.round(a.box.top - b.box.top) || a.box.left - b.box.left)
        .map(({ label }) => parseInt(label.split(' ')[1]!, 10)),
    );

/** The searches that the page sends from now on. */
export const watchSearches = (page: Page) =>
  watchCalls<Record<string, unknown>>(page, 'search_listings');
