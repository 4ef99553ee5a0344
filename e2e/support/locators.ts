import type { Locator, Page } from '@playwright/test';

// Covered screens stay in the page, hidden. A role finds only what is not; a text has to be told.

export const button = (scope: Page | Locator, name: string | RegExp) =>
  scope.getByRole('button', { name, exact: true });

export const field = (page: Page, label: string) =>
  page.getByRole('textbox', { name: label, exact: true });

export const shown = (page: Page, text: string | RegExp) =>
  page.getByText(text, { exact: true }).filter({ visible: true });

export const question = (page: Page) => page.getByRole('dialog').or(page.getByRole('alertdialog'));

export async function boxOf(element: Locator) {
  const box = await element.boundingBox();
  if (!box) throw new Error('The element is not drawn.');
  return box;
}
