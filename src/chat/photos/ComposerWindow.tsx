export { SlidingWindow as ComposerWindow } from '@/ui/overlays/SlidingWindow';
