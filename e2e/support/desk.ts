import { expect, type Page } from '@playwright/test';

import type { Preview } from '../../scripts/preview';

import { createParty } from './deal-calls';
import { button, question, shown } from './locators';
import { logIn } from './people';

export async function createModerator(preview: Preview) {
  const moderator = await createParty(preview, 'Mona Ruiz');
  await preview.sql('insert into private.moderators values ($1)', moderator.id);
  return moderator;
}

/** A new moderator logs in. */
export async function takeDesk(page: Page, preview: Preview) {
  const moderator = await createModerator(preview);
  await logIn(page, moderator);
  return moderator;
}

/** The row of a case in the tray that is shown. */
export const caseRow = (page: Page, text: string) =>
  page.getByRole('button').filter({ hasText: text, visible: true });

export async function openCase(page: Page, tray: '' | '/appeals', text: string) {
  await page.goto(`/moderation${tray}`);
  await caseRow(page, text).click();
  await expect(page).toHaveURL(/[0-9a-f]{12}$/);
}

/** Presses a button, and the one of the same name in the question that follows. */
export async function pressAndConfirm(page: Page, name: string) {
  const dialog = question(page);
  await button(page, name).click();
  await dialog.getByRole('button', { name, exact: true }).click();
  await expect(dialog).toHaveCount(0);
}

/** Opens the report sheet with a screen's button and sends it. */
export async function fileReport(page: Page, opener: string, reason: string, details = '') {
  await page.getByLabel(opener, { exact: true }).or(shown(page, opener)).first().click();
  const sheet = page.getByTestId('report-sheet-runtime');
  await sheet.getByText(reason).click();
  await sheet.getByRole('textbox').fill(details);
  await sheet.getByRole('button', { name: /^Enviar/ }).click();
  await expect(page.getByText(/revisaremos pronto/)).toBeVisible();
}

/** From a screen with the button "Apelar". */
export async function sendAppeal(page: Page, text: string) {
  await button(page, 'Apelar').click();
  await page.getByLabel('Cuéntanos por qué').fill(text);
  await button(page, 'Enviar apelación').click({ clickCount: 2 });
  await expect(page.getByText('Recibimos tu apelación')).toBeVisible();
  await expect(page).not.toHaveURL(/\/appeal/);
}

export async function decideAppeal(page: Page, text: string, decision: string, note = '') {
  await openCase(page, '/appeals', text);
  await page.getByLabel('Respuesta para la persona').fill(note);
  await pressAndConfirm(page, decision);
  await expect(page).toHaveURL('/moderation/appeals');
  await expect(caseRow(page, text)).toHaveCount(0);
}
