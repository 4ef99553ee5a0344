import { expect, type Locator, type Page } from '@playwright/test';

import type { Preview } from '../../scripts/preview';

import type { PhotoFile } from './editor';
import { createPerson, logIn } from './people';
import { drawing, fileOf, QUARTERS } from './photo-files';
import { loseAnswers } from './requests';

export const smallPhoto = () => fileOf(drawing(400, 300, QUARTERS));

type Item = { title: string; priceMxn?: number; photos?: PhotoFile[] };

/** The listing form in Spanish, worked as a seller does it. */
export class ListingForm {
  readonly photos: Locator;
  readonly submit: Locator;

  constructor(readonly page: Page) {
    this.photos = page.getByTestId('listing-photo');
    this.submit = page.getByTestId('listing-submit').last();
  }

  button = (name: string) => this.page.getByRole('button', { name, exact: true }).last();

  field = (name: string) => this.page.getByRole('textbox', { name, exact: true });

  /** The row that opens a choice and shows what is chosen. */
  row = (label: string) =>
    this.page.getByTestId('listing-form').getByRole('button', { name: new RegExp(`^${label}`) });

  async addPhotos(...files: PhotoFile[]) {
    const chooser = this.page.waitForEvent('filechooser');
    await this.page.getByRole('button', { name: 'Agregar fotos' }).first().click();
    await (await chooser).setFiles(files);
    await this.photos.first().waitFor();
  }

  uploadsEnd = () =>
    expect(this.photos.getByRole('progressbar')).toHaveCount(0, { timeout: 120_000 });

  /** Opens a row's sheet and takes these options, one after the other. */
  async choose(label: string, ...options: string[]) {
    const sheet = this.page.getByRole('dialog');
    await this.row(label).click();
    for (const option of options) {
      await sheet
        .getByTestId(/^select-option-/)
        .getByText(option, { exact: true })
        .first()
        .click();
    }
    await sheet.waitFor({ state: 'detached' });
  }

  /** All that a listing must have: a phone, sent by post from Mexico City. */
  async fillIn({ title, priceMxn = 250, photos }: Item) {
    await this.addPhotos(...(photos ?? [await smallPhoto()]));
    await this.field('Título').fill(title);
    await this.choose('Categoría', 'Celulares y accesorios', 'Celulares');
    await this.choose('Estado del artículo', 'Buen estado');
    await this.field('Precio (MXN)').fill(String(priceMxn));
    await this.page.getByRole('switch', { name: 'En persona' }).uncheck();
    await this.page.getByRole('switch', { name: 'Envío' }).check();
    await this.choose('Ciudad', 'Ciudad de México');
  }

  /** Answers the id of the listing whose page has opened. */
  async published() {
    await this.page.waitForURL(/\/listing\/[\da-f-]{36}$/);
    return this.page.url().slice(-36);
  }
}

/** Whoever is logged in posts a listing through the form and ends on its page. Answers its id. */
export async function publishThroughForm(page: Page, item: Item) {
  const form = new ListingForm(page);
  await page.goto('/listing/new');
  await form.fillIn(item);
  await form.submit.click();
  return form.published();
}

type Stored = {
  id: string;
  title: string | null;
  status: string;
  city_id: number | null;
  paths: string[];
};

/** Somebody new, logged in, and what the backend holds of theirs. */
export async function logInSeller(page: Page, preview: Preview) {
  const person = await createPerson(preview);
  await logIn(page, person);

  /** Oldest first. */
  const listings = () =>
    preview.sql<Stored>(
      `select *, array(
         select storage_path from listing_photos where listing_id = listings.id order by sort_order
       ) as paths
       from listings where seller_id = $1 order by created_at`,
      person.id,
    );

  async function files() {
    const named = 'select name from storage.objects where strpos(name, $1) > 0 order by name';
    return (await preview.sql<{ name: string }>(named, person.id)).map(({ name }) => name);
  }

  /** The seller has exactly these listings, and storage holds their photos and nothing else. */
  const expectOnly = (...expected: ({ photos: number } & Record<string, unknown>)[]) =>
    expect(async () => {
      const rows = await listings();
      expect(rows.map((row) => ({ ...row, photos: row.paths.length }))).toMatchObject(expected);
      expect(await files()).toEqual(rows.flatMap(({ paths }) => paths).sort());
    }).toPass({ timeout: 30_000 });

  return { person, listings, files, expectOnly, form: new ListingForm(page) };
}

/** A new seller opens the form from the tab bar, or from the header of a wide window. */
export async function openForm(page: Page, preview: Preview) {
  const seller = await logInSeller(page, preview);
  await page.getByRole('button', { name: /^(\+ )?Publicar$/ }).click();
  await page.waitForURL('/listing/new');
  return seller;
}

export const photoUrl = ({ backend }: Preview, path: string) => `${backend.url}/media/${path}`;

export const UPLOAD = /storage\/v1\/object\/upload/;
export const SAVE = /rpc\/save_listing/;

/** The next save arrives, but the network is gone before its answer is there. */
export const loseNetworkAfterSave = (page: Page) =>
  loseAnswers(page, SAVE, { times: 1, accident: () => page.context().setOffline(true) });
