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

/** As the picker's own, which gives up all files with one that the browser doesn't know as a photo. */
export function launchImageLibraryAsync({ allowsMultipleSelection = false }: ImagePickerOptions) {
  const input = document.createElement('input');
  Object.assign(input, { type: 'file', accept: 'image/*', multiple: allowsMultipleSelection });
  input.style.display = 'none';
  // Safari forgets one that isn't in the page.
  document.body.append(input);
  const closed = new Promise((resolve) => {
    input.onchange = input.oncancel = resolve;
  });
  input.click();
  return closed.then(async () => {
    input.remove();
    return { assets: await Promise.all(Array.from(input.files ?? [], read)) };
  });
}
