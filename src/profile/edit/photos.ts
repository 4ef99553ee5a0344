import { useMutation } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { deleteMediaObjects } from '@/data/media/delete';
import type { LocalImage } from '@/data/media/local-image';
import { uploadAvatar, uploadProfileBackground } from '@/data/media/upload';
import { BYLINE_KEYS, updateProfile, useRefreshProfile } from '@/data/profile-data';
import { useUserId } from '@/data/session';

import type { ProfileBackgroundTheme } from '../background-themes';

type Looks = Awaited<ReturnType<typeof readLooks>>;

async function readLooks(userId: string) {
  const { data, error } = await supabase
    .from('profiles')
    .select('avatar_url, background_theme, background_image_path')
    .eq('id', userId)
    .single();
  if (error) throw error;
  return data;
}

/** Deletes those of the photos that the profile doesn't show. */
const discard = (paths: (string | null)[], shownPath: string | null) =>
  deleteMediaObjects(
    'listing',
    paths.flatMap((path) => (path && path !== shownPath ? [path] : [])),
  );

/** Writes the change. When that fails, the photo that was uploaded for it is deleted again. */
async function store(userId: string, change: Partial<Looks>, newPath: string | null) {
  try {
    await updateProfile(userId, change);
  } catch (error) {
    // Should the change be stored all the same, the backend keeps the photo.
    await discard([newPath], null);
    throw error;
  }
}

/** Makes the photo the person's avatar, and answers its path. */
export function useUpdateAvatar() {
  const userId = useUserId();
  const refresh = useRefreshProfile();
  return useMutation({
    // One after the other, so that the last photo is the one that stays.
    scope: { id: 'profile-avatar' },
    async mutationFn(image: LocalImage) {
      if (!userId) throw new Error('authentication_required');
      const { avatar_url: oldPath } = await readLooks(userId);
      const newPath = await uploadAvatar(image);
      await store(userId, { avatar_url: newPath }, newPath);
      await discard([oldPath], newPath);
      return newPath;
    },
    onSuccess: (avatar_url) => refresh(BYLINE_KEYS, { avatar_url }),
  });
}

/** What is left out stays as it is stored, perhaps by another device. */
type BackgroundChange = {
  theme?: ProfileBackgroundTheme;
  image?: LocalImage;
  removeImage?: boolean;
};

/** Stores the cover's new theme or photo, and answers the path of the photo that it has now. */
export function useUpdateProfileBackground() {
  const userId = useUserId();
  const refresh = useRefreshProfile();
  return useMutation({
    scope: { id: 'profile-cover' },
    async mutationFn({ theme, image, removeImage = false }: BackgroundChange) {
      if (!userId) throw new Error('authentication_required');
      const { background_image_path: oldPath } = await readLooks(userId);
      const newPath = image ? await uploadProfileBackground(image) : null;
      const path = removeImage ? null : (newPath ?? oldPath);
      const change = {
        ...(theme && { background_theme: theme }),
        ...((image || removeImage) && { background_image_path: path }),
      };
      await store(userId, change, newPath);
      await discard([newPath, oldPath], path);
      return path;
    },
    onSuccess: (path, { theme }) =>
      refresh([], { background_image_path: path, ...(theme && { background_theme: theme }) }),
  });
}
