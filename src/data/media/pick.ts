import * as ImagePicker from 'expo-image-picker';

import Localisation from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';

import { launchCameraAsync, launchImageLibraryAsync } from './photo-library';
import { MAX_CHAT_IMAGES, type LocalImage } from './local-image';

const PICTURES: ImagePicker.ImagePickerOptions = { mediaTypes: ['images'], quality: 1 };

type Picked = { assets: LocalImage[] | null };

/** A file that can't be opened here has no size. It is left out, and the person is told. */
function toLocalImages({ assets }: Picked): LocalImage[] {
  const picked = assets ?? [];
  const opened = picked.filter(({ width, height }) => width > 0 && height > 0);
  if (opened.length < picked.length) {
    showToast({ tone: 'error', title: Localisation.translate('mediaEditor.sourceFailed') });
  }
  return opened.map(({ uri, width, height }) => ({ uri, width, height }));
}

// iOS answers while its picker is still leaving, and shows no window that opens meanwhile.
const PICKER_LEAVES_MS = process.env.EXPO_OS === 'ios' ? 600 : 0;

async function photosOf(picking: Promise<Picked>) {
  const images = toLocalImages(await picking);
  if (images.length && PICKER_LEAVES_MS) {
    await new Promise((resolve) => setTimeout(resolve, PICKER_LEAVES_MS));
  }
  return images;
}

/** Photos from the library, at most `limit`; none when the person backs out. */
export async function pickImages(limit: number): Promise<LocalImage[]> {
  const picking = launchImageLibraryAsync({
    ...PICTURES,
    allowsMultipleSelection: true,
    orderedSelection: true,
    selectionLimit: limit,
  });
  // Browsers and some galleries know no limit.
  return (await photosOf(picking)).slice(0, limit);
}

export const pickChatImages = (limit = MAX_CHAT_IMAGES) => pickImages(limit);

export async function pickAvatarImage(): Promise<LocalImage | undefined> {
  return (await photosOf(launchImageLibraryAsync(PICTURES)))[0];
}

async function takePhoto(): Promise<LocalImage | undefined> {
  const { granted } = await ImagePicker.requestCameraPermissionsAsync();
  if (!granted) throw new Error('camera_permission_denied');
  return (await photosOf(launchCameraAsync(PICTURES)))[0];
}

export const takeAvatarPhoto = takePhoto;

/** For chats, and for listings and searches by photo as well. */
export const takeChatPhoto = takePhoto;
