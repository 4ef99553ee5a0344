import { expect, type Page } from '@playwright/test';

import type { PhotoFile } from './editor';
import { button, question, shown } from './locators';

export const offerSheet = (page: Page) => page.getByTestId('offer-sheet');

export const amountField = (page: Page) => offerSheet(page).getByRole('textbox');

async function sendAmount(page: Page, amount: string, label: string) {
  await amountField(page).fill(amount);
  await offerSheet(page).getByRole('button', { name: label }).click();
  await expect(offerSheet(page)).toHaveCount(0);
}

/** From the listing page or the thread; either way it ends in the thread. */
export async function makeOffer(page: Page, amount: string) {
  await button(page, 'Oferta').click();
  await sendAmount(page, amount, 'Enviar oferta');
  await expect(button(page, 'Retirar oferta')).toBeVisible();
}

export async function counterOffer(page: Page, amount: string) {
  await button(page, 'Contraofertar').click();
  await sendAmount(page, amount, 'Contraofertar');
}

export async function acceptOffer(page: Page) {
  await button(page, 'Aceptar').click();
  await expect(shown(page, /^Entrega por acordar/)).toBeVisible();
}

type HandoffStep = 'Marcar entregado' | 'Confirmar recibido' | 'Cancelar compraventa';

/** Presses a button of the hand-off's bar, and says yes to its question. */
export async function takeHandoffStep(page: Page, step: HandoffStep) {
  await button(page, step).click();
  await question(page).getByRole('button', { name: step }).click();
  await expect(button(page, step)).toHaveCount(0);
}

type Rating = { stars: number; comment?: string; photos?: PhotoFile[]; tags?: string[] };

/** On the screen that rates a sale. */
export async function fillRating(page: Page, { stars, comment, photos, tags = [] }: Rating) {
  await button(page, `${stars} de 5 estrellas`).click();
  if (comment) await page.getByRole('textbox', { name: 'Comentario' }).fill(comment);
  if (photos) {
    const chooser = page.waitForEvent('filechooser');
    await button(page, 'Agregar fotos').click();
    await (await chooser).setFiles(photos);
    await expect(button(page, /^Quitar la foto/)).toHaveCount(photos.length);
  }
  for (const tag of tags) await button(page, tag).click();
}

/** From the thread or the list of purchases and sales, and back there. */
export async function rateSale(page: Page, rating: Rating) {
  await button(page, 'Calificar').last().click();
  await fillRating(page, rating);
  await button(page, 'Enviar calificación').click();
  await expect(button(page, 'Editar')).toBeVisible();
}
