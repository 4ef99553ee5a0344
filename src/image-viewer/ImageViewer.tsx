import { useReduceMotion } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { ModalWindow } from '@/ui/overlays/ModalWindow';

import type { ImageViewerProps } from './viewer-image';
import { ViewerStage } from './ViewerStage';

export function ImageViewer({ visible, images, initialIndex = 0, onClose }: ImageViewerProps) {
  const { translate } = useTranslate();
  const reduceMotion = useReduceMotion();
  if (!visible || images.length === 0) return null;
  return (
    <ModalWindow
      fades={!reduceMotion}
      label={translate('imageViewer.image')}
      onRequestClose={onClose}
    >
      <ViewerStage images={images} initialIndex={initialIndex} onClose={onClose} />
    </ModalWindow>
  );
}
