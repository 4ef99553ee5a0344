import sharp, { type Sharp } from 'sharp';

import { Editor } from './support/editor';
import { logInSeller, openForm, photoUrl } from './support/selling';
import { expect, test } from './support/test';

const plain = (width: number, height: number, background: string) =>
  sharp({ create: { width, height, channels: 4, background } });

/** As a phone held upright stores it: lying on its side, red on top once turned, with its position. */
async function cameraPhoto(width: number, height: number) {
  const half = await plain(width / 2, height, 'red')
    .jpeg()
    .toBuffer();
  const file = await plain(width, height, 'blue')
    .composite([{ input: half, left: 0, top: 0 }])
    .withExif({ IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '19/1 25/1 57/1' } })
    .withMetadata({ orientation: 6 })
    .jpeg()
    .toBuffer();
  expect((await sharp(file).metadata()).exif).toBeDefined();
  return file;
}

const filesOf = (buffers: Buffer[]) =>
  buffers.map((buffer, at) => ({ name: `${at}.jpg`, mimeType: 'image/jpeg', buffer }));

async function colourAt(photo: Sharp, left: number, top: number) {
  const pixel = await photo.clone().extract({ left, top, width: 1, height: 1 }).raw().toBuffer();
  const bright = ['red', 'green', 'blue'].filter((_, channel) => pixel[channel]! > 200);
  return bright.length === 3 ? 'white' : bright.join();
}

/** What storage holds at these addresses. */
function storedPhotos(addresses: string[]) {
  return Promise.all(
    addresses.map(async (address) => {
      const photo = sharp(await (await fetch(address)).arrayBuffer());
      const { format, width, height, exif, xmp } = await photo.metadata();
      expect({ format, exif, xmp }).toEqual({ format: 'jpeg' });
      const corners = [await colourAt(photo, 5, 5), await colourAt(photo, 5, height - 5)];
      return `${width}×${height}, ${corners.join(' above ')}`;
    }),
  );
}

test('photos arrive upright, small, as JPEGs and without where they were taken', async ({
  page,
  preview,
}) => {
  const seller = await openForm(page, preview);
  const huge = await cameraPhoto(8000, 6000);
  const seeThrough = await plain(1000, 800, '#00000000').png().toBuffer();
  const wide = await plain(4000, 3000, 'blue').webp({ effort: 0 }).toBuffer();
  const { form } = seller;
  await form.addPhotos(...filesOf([huge, huge, huge, seeThrough, wide, wide]));

  await expect(form.photos).toHaveCount(6);
  await form.uploadsEnd();
  const failures = form.photos.evaluateAll((cells) =>
    cells.map((cell) => (cell.querySelector('[role="alert"]') ? 'failed' : 'done')),
  );
  expect((await failures).join(', ')).toBe('done, done, done, done, done, done');

  await form.button('Guardar borrador').click();
  await page.waitForURL('/drafts');
  const [draft] = await seller.listings();
  expect(await storedPhotos(draft!.paths.map((path) => photoUrl(preview, path)))).toEqual([
    ...Array(3).fill('1200×1600, red above blue'),
    '1000×800, white above white',
    ...Array(2).fill('1600×1200, blue above blue'),
  ]);
});

test('an avatar is the upright photo’s middle square', async ({ page, preview }) => {
  const { files } = await logInSeller(page, preview);
  await page.goto('/account/edit-profile');
  const chooser = page.waitForEvent('filechooser');
  await page.getByTestId('edit-profile-photo').click();
  await page.getByText('Seleccionar de la galería').click();
  await (await chooser).setFiles(filesOf([await cameraPhoto(300, 200)]));
  await new Editor(page).settled();
  await page.getByTestId('image-cropper-save').click();
  await expect.poll(files).toHaveLength(1);
  const address = photoUrl(preview, (await files())[0]!);
  expect(await storedPhotos([address])).toEqual(['512×512, red above blue']);
});
