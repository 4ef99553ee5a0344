export { launchImageLibraryAsync } from 'expo-image-picker';
