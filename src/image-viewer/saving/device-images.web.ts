import { downloadFile } from '@/data/download-file';

import type { ImageFile } from './image-names';

const readBlob = async (uri: string) => (await fetch(uri)).blob();

/** A browser asks for a download by itself, if at all. */
export async function requireLibraryAccess() {}

export async function addToLibrary({ uri, name }: ImageFile) {
  downloadFile(await readBlob(uri), name);
}

export async function canShareFiles() {
  const sample = new File(['sample'], 'sample.jpg', { type: 'image/jpeg' });
  return navigator.canShare?.({ files: [sample] }) ?? false;
}

export async function shareFile({ uri, name, mimeType }: ImageFile, title: string) {
  const file = new File([await readBlob(uri)], name, { type: mimeType });
  try {
    await navigator.share({ title, files: [file] });
  } catch (error) {
    // The person has closed the browser's sheet.
    if ((error as Error).name !== 'AbortError') throw error;
  }
}

/** What the browser keeps in its memory has no name of its own. */
export async function describeFile(uri: string, suggestedName: string) {
  return { name: suggestedName, type: (await readBlob(uri)).type };
}
