import { useIsDesktop } from '@/ui/device';

import { DesktopGallery, type DesktopGalleryProps } from './DesktopGallery';
import { PhoneGallery } from './PhoneGallery';

/** A listing's photos, the cover first. */
export function DetailGallery(props: DesktopGalleryProps) {
  const isDesktop = useIsDesktop();
  if (isDesktop) return <DesktopGallery {...props} />;
  return <PhoneGallery {...props} />;
}
