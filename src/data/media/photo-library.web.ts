import type { ImagePickerOptions } from 'expo-image-picker';

import type { LocalImage } from './local-image';

/** A file that is no photo has no size. */
async function read(file: File): Promise<LocalImage> {
  const uri = URL.createObjectURL(file);
  const photo = new Image();
  await new Promise((resolve) => {
    photo.onload = photo.onerror = resolve;
    photo.src = uri;
  });
  return { uri, width: photo.naturalWidth, height: photo.naturalHeight };
}

/**
 * Until 16.4, which brought `fromAsync` too, Safari didn't tell that its dialog was closed without a choice.
 * Whoever presses something in the page is back from it, and what they chose comes within moments.
 */
function whenPressed(act: () => void) {
  if ('fromAsync' in Array) return;
  const listen = () =>
    addEventListener('click', () => setTimeout(act, 3000), { capture: true, once: true });
  // Not for the second half of the double tap that opened the dialog.
  setTimeout(listen, 1000);
}

/** As the picker's own, which gives up all files with one that the browser doesn't know as a photo. */
async function choose(multiple: boolean, capture = false) {
  const input = document.createElement('input');
  Object.assign(input, { type: 'file', accept: 'image/*', multiple, hidden: true });
  input.toggleAttribute('capture', capture);
  // Safari forgets one that isn't in the page.
  document.body.append(input);
  await new Promise<unknown>((resolve) => {
    input.onchange = input.oncancel = resolve;
    whenPressed(() => resolve(undefined));
    input.click();
  });
  input.remove();
  return { assets: await Promise.all(Array.from(input.files ?? [], read)) };
}

export const launchImageLibraryAsync = ({ allowsMultipleSelection }: ImagePickerOptions) =>
  choose(allowsMultipleSelection === true);

export const launchCameraAsync = () => choose(false, true);
