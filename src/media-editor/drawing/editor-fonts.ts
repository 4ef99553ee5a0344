import { Skia } from '@shopify/react-native-skia';
import { Asset } from 'expo-asset';
import { useEffect, useState } from 'react';

import { readImageBytes } from '../image-bytes';
import type { EditorFonts } from './draw-context';
import { TEXT_FONT_FAMILY } from './paragraph';

const FONT_FILES: number[] = [
  require('@assets/fonts/Inter_400Regular.ttf'),
  require('@assets/fonts/Inter_700Bold.ttf'),
];

let loading: Promise<EditorFonts> | null = null;

async function loadTypeface(font: number) {
  const asset = await Asset.fromModule(font).downloadAsync();
  const bytes = await readImageBytes(asset.localUri ?? asset.uri);
  const typeface = Skia.Typeface.MakeFreeTypeFaceFromData(Skia.Data.fromBytes(bytes));
  if (!typeface) throw new Error('unreadable font');
  return typeface;
}

async function loadFonts() {
  const typefaces = await Promise.all(FONT_FILES.map(loadTypeface));
  const fonts = Skia.TypefaceFontProvider.Make();
  typefaces.forEach((typeface) => fonts.registerFont(typeface, TEXT_FONT_FAMILY));
  return fonts;
}

/** Loaded once for the running app; a failed attempt is repeated by the next caller. */
export function loadEditorFonts() {
  loading ??= loadFonts().catch((error: unknown) => {
    loading = null;
    throw error;
  });
  return loading;
}

/** Null until the fonts are there. */
export function useEditorFonts() {
  const [fonts, setFonts] = useState<EditorFonts | null>(null);
  useEffect(() => {
    let isShown = true;
    loadEditorFonts().then(
      (loaded) => isShown && setFonts(loaded),
      // Saving a photo with texts loads them again and reports the failure.
      () => undefined,
    );
    return () => {
      isShown = false;
    };
  }, []);
  return fonts;
}
