import { pickImages, takeChatPhoto } from '@/data/media/pick';
import type { TextKey } from '@/ui/i18n';

export async function pickSearchPhoto(source: string) {
  if (source === 'camera') return takeChatPhoto();
  const [image] = await pickImages(1);
  return image ?? null;
}

export function imageSearchErrorKey(error: unknown): TextKey {
  const message = error instanceof Error ? error.message : '';
  if (message === 'camera_permission_denied') return 'mediaEditor.cameraPermission';
  return message.includes('rate_limited') ? 'search.photoRateLimited' : 'search.photoFailed';
}
