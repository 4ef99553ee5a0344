import { File } from 'expo-file-system';
import { Asset, getPermissionsAsync, requestPermissionsAsync } from 'expo-media-library';
import * as Sharing from 'expo-sharing';

import { underSystemSheet } from '@/ui/overlays/system-sheet';

import { ImageActionError } from './image-action-error';
import type { ImageFile } from './image-names';

const WRITE_ONLY = true;

export async function requireLibraryAccess() {
  if ((await getPermissionsAsync(WRITE_ONLY)).granted) return;
  const { granted, canAskAgain } = await requestPermissionsAsync(WRITE_ONLY);
  if (!granted)
    throw new ImageActionError(canAskAgain ? 'permission_denied' : 'permission_blocked');
}

export async function addToLibrary({ uri }: ImageFile) {
  await Asset.create(uri);
}

export const canShareFiles = () => Sharing.isAvailableAsync();

export const shareFile = ({ uri, mimeType }: ImageFile, dialogTitle: string) =>
  underSystemSheet(() => Sharing.shareAsync(uri, { dialogTitle, mimeType }));

/** What the system knows of a file on the device. */
export async function describeFile(uri: string, _suggestedName: string) {
  const { name, type } = new File(uri);
  return { name, type };
}
