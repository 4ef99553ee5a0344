export { Image as PhotoView } from 'expo-image';
