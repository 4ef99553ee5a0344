import type { LocalImage } from './local-image';

export const photosAfterCamera = (photos: LocalImage[]) => photos;
