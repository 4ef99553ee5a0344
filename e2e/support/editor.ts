import type { Locator, Page } from '@playwright/test';

import { Hands, type Point } from './hands';
import { ListingForm } from './selling';

export interface PhotoFile {
  name: string;
  mimeType: string;
  buffer: Buffer;
}

const WITHOUT_BUTTONS = '[data-testid="image-cropper-surface"] button { visibility: hidden }';

/** The photo editor over the listing form, worked as a person does it. */
export class Editor extends Hands {
  readonly canvas: Locator;
  readonly form: ListingForm;

  constructor(page: Page) {
    super(page);
    this.form = new ListingForm(page);
    this.canvas = this.control('canvas');
  }

  control(name: string) {
    return this.page.getByTestId(`media-editor-${name}`);
  }

  async press(...names: string[]) {
    for (const name of names) await this.control(name).click();
  }

  /** Adds photos to the form and asks to edit the first. */
  async pick(...photos: PhotoFile[]) {
    await this.form.addPhotos(...photos);
    await this.edit();
  }

  private edit() {
    return this.form.photos.first().getByLabel('Editar foto').click();
  }

  async open(...photos: PhotoFile[]) {
    await this.pick(...photos);
    await this.settled();
  }

  async reopen() {
    await this.edit();
    await this.settled();
  }

  /** Until the photo is drawn and neither the window nor a panel is still moving. */
  async settled() {
    await this.canvas.waitFor();
    await this.canvas.evaluate(async (canvas) => {
      let before = '';
      for (let still = 0; still < 3;) {
        await new Promise(requestAnimationFrame);
        const box = canvas.getBoundingClientRect();
        const stage = canvas.parentElement!.getBoundingClientRect();
        const now = JSON.stringify(box);
        const isLaidOut = Math.abs(box.y + box.height / 2 - stage.y - stage.height / 2) < 1;
        const isMoving = document.getAnimations().some(({ playState }) => playState === 'running');
        still = now === before && isLaidOut && !isMoving ? still + 1 : 0;
        before = now;
      }
    });
  }

  async choose(tool: string) {
    await this.press(`tool-${tool}`);
    await this.settled();
  }

  async confirm() {
    await this.choose('confirm');
  }

  async show(index: number) {
    await this.press(`thumbnail-${index}`);
    await this.page
      .getByTestId('image-cropper')
      .getByText(new RegExp(`^${index + 1}/\\d+$`))
      .waitFor();
    await this.settled();
  }

  /** All that is drawn on the canvas. */
  async stage() {
    const clip = (await this.canvas.boundingBox())!;
    return this.page.screenshot({ clip, style: WITHOUT_BUTTONS });
  }

  /** The photo as it is seen. */
  async picture(aspect?: number) {
    const { clip } = await this.photoArea(aspect);
    return this.page.screenshot({ clip, style: WITHOUT_BUTTONS });
  }

  /** Where a photo of this shape lies on the page, and the place of a point given in its fractions. */
  async photoArea(aspect = 4 / 3) {
    const box = (await this.canvas.boundingBox())!;
    const width = Math.min(box.width, box.height * aspect);
    const height = width / aspect;
    const x = box.x + (box.width - width) / 2;
    const y = box.y + (box.height - height) / 2;
    const at = (across: number, down: number): Point => [x + across * width, y + down * height];
    return { clip: { x, y, width, height }, at };
  }

  async done() {
    await this.page.getByTestId('image-cropper-save').click();
    await this.closed();
  }

  /** For a caller that keeps no file: the one that the editor writes when it is done. */
  async doneWithFile() {
    const written = await this.page.evaluateHandle(() => {
      const { createObjectURL } = URL;
      const files: Blob[] = [];
      URL.createObjectURL = (file: Blob) => (files.push(file), createObjectURL(file));
      return files;
    });
    await this.done();
    return Buffer.from(
      await written.evaluate(async ([file]) => [...new Uint8Array(await file!.arrayBuffer())]),
    );
  }

  closed() {
    return this.page.getByTestId('image-cropper').waitFor({ state: 'detached' });
  }

  /** The file that the editor gave back for a photo. */
  async result(index = 0) {
    await this.closed();
    const image = this.form.photos.nth(index).locator('img');
    const address = await image.evaluate(async ({ src }: HTMLImageElement) => {
      const reader = new FileReader();
      reader.readAsDataURL(await (await fetch(src)).blob());
      await new Promise((resolve) => (reader.onload = resolve));
      return reader.result as string;
    });
    return Buffer.from(address.slice(address.indexOf(',') + 1), 'base64');
  }
}
