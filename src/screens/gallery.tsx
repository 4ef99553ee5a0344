import { Redirect } from 'expo-router';
import { Suspense, lazy } from 'react';

// A build carries neither the gallery nor its code.
const Gallery = __DEV__
  ? lazy(async () => ({ default: (await import('@/ui/gallery/Gallery')).Gallery }))
  : null;

export default function GalleryScreen() {
  return Gallery ? (
    <Suspense>
      <Gallery />
    </Suspense>
  ) : (
    <Redirect href="/" />
  );
}
