import { pickImages, takeChatPhoto } from '@/data/media/pick';
import type { Translate } from '@/ui/i18n';

export async function pickSearchPhoto(source: string) {
  if (source === 'camera') return takeChatPhoto();
  const [image] = await pickImages(1);
  return image ?? null;
}

export function imageSearchErrorTitle(error: unknown, translate: Translate) {
  const message = error instanceof Error ? error.message : '';
  if (message === 'camera_permission_denied') return translate('mediaEditor.cameraPermission');
  return translate(
    message.includes('rate_limited') ? 'search.photoRateLimited' : 'search.photoFailed',
  );
}
