import { matchErrorCode } from '@/data/backend/error-codes';
import type { TextKey } from '@/ui/i18n';

/** Why the camera or the gallery gave no photo. */
export const sourceErrorKey = (error: unknown): TextKey =>
  matchErrorCode(error, { camera_permission_denied: 'mediaEditor.cameraPermission' }) ??
  'mediaEditor.sourceFailed';
