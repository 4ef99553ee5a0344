import { Asset } from 'expo-asset';

/** White, for coloured grounds and photos. */
export const WORDMARK: number = require('@assets/images/watermark.png');
export const APP_ICON: number = require('@assets/images/icon.png');

/** An address from which a file of the app can be read. */
export async function assetUri(file: number) {
  const { localUri, uri } = await Asset.fromModule(file).downloadAsync();
  const address = localUri ?? uri;
  if (process.env.EXPO_OS !== 'android' || address.includes(':')) return address;
  // A release for Android names its images as resources, which only a copy turns into files.
  return (await Asset.fromURI(address).downloadAsync()).localUri ?? address;
}
