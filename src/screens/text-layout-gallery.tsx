export { TextLayoutGalleryScreen as default } from '@/shell/TextLayoutGalleryScreen';
