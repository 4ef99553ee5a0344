import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';

import type { ImageViewerProps } from './viewer-image';

const loadViewer = () => import('./ImageViewer');

/** The full-screen viewer, loaded when it is first shown. Every opening starts afresh. */
export function DeferredImageViewer(props: ImageViewerProps) {
  const viewer = useModuleOnDemand(props.visible, loadViewer, props.onClose);
  return props.visible && viewer ? <viewer.ImageViewer {...props} /> : null;
}
