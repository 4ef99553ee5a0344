import { randomUUID } from 'node:crypto';
import { readFile } from 'node:fs/promises';

import type { Locator, Page } from '@playwright/test';

import type { Preview } from '../../scripts/preview';

import { createParty } from './deal-calls';
import { storePhoto } from './feed-covers';
import { publishAs, type Offer } from './feed-listings';
import { Hands } from './hands';
import { button } from './locators';
import { drawing, fileOf } from './photo-files';
import { expect } from './test';

const SIZE: [number, number] = [1600, 1200];

/** A listing with a photo of one plain colour each; null names a photo that was never stored. */
export async function publishPhotos(preview: Preview, colors: (string | null)[], offer?: Offer) {
  const seller = await createParty(preview, 'Sofía Vega');
  const listing = await publishAs(preview.backend, seller.device, {
    title: 'Silla de pino',
    cover: SIZE,
    ...offer,
  });
  const photos: Buffer[] = [];
  for (const [index, color] of colors.entries()) {
    const path = index
      ? `listing/${seller.id}/${listing.id}/${randomUUID()}.jpg`
      : listing.coverPath;
    if (index > 0) {
      await preview.sql(
        `insert into listing_photos (listing_id, storage_path, width, height, sort_order)
         values ($1, $2, $3, $4, $5)`,
        ...[listing.id, path, ...SIZE, index],
      );
    }
    if (!color) continue;
    const { buffer } = await fileOf(
      drawing(...SIZE, `<path d="M0 0h100v100H0z" fill="${color}"/>`),
    );
    await storePhoto(preview.backend, path, buffer);
    photos.push(buffer);
  }
  return { ...listing, address: `/listing/${listing.id}`, photos };
}

/** Presses "save", and gives the file that the browser downloads. */
export async function saveImage(page: Page) {
  const [download] = await Promise.all([
    page.waitForEvent('download', { timeout: 60_000 }),
    button(page, 'Guardar imagen').click(),
  ]);
  return { name: download.suggestedFilename(), file: await readFile(await download.path()) };
}

/** The full-screen viewer of the listing page. */
export class Viewer extends Hands {
  readonly root: Locator;

  constructor(page: Page) {
    super(page);
    this.root = page.getByTestId('image-viewer');
  }

  async open() {
    await button(this.page, 'Abrir visor de imágenes').first().click();
    // The window takes presses once it has come up.
    await button(this.page, 'Guardar imagen').click({ trial: true });
  }

  /** Where the current photo lies once nothing moves: its scale, and its centre from the window's. */
  place() {
    return this.root.evaluate(async (root) => {
      let now = { scale: 0, x: 0, y: 0 };
      for (let still = 0; still < 6;) {
        await new Promise(requestAnimationFrame);
        const slide = '[data-testid^="image-viewer-slide"]:not([aria-hidden="true"]) > div';
        const box = root.querySelector(slide)!.getBoundingClientRect();
        const before = JSON.stringify(now);
        now = {
          scale: Math.round((100 * box.width) / innerWidth) / 100,
          x: Math.round(box.x + (box.width - innerWidth) / 2) + 0,
          y: Math.round(box.y + (box.height - innerHeight) / 2) + 0,
        };
        still = JSON.stringify(now) === before ? still + 1 : 0;
      }
      return now;
    });
  }

  async expectAtRest(counter: string) {
    await expect(this.root.getByText(counter)).toBeVisible();
    await expect.poll(() => this.place()).toEqual({ scale: 1, x: 0, y: 0 });
  }
}
