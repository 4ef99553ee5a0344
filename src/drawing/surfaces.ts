import { ColorSpace, Skia, type SkSurface } from '@shopify/react-native-skia';

function open(make: () => SkSurface | null) {
  try {
    const surface = make();
    // In the browser a surface that could not be made only shows when it is used.
    surface?.getCanvas();
    return surface;
  } catch {
    return null;
  }
}

export function makeMemorySurface(width: number, height: number) {
  return open(() => Skia.Surface.Make(width, height));
}

/** On the graphics processor where there is one to spare. */
export function makeRenderSurface(width: number, height: number) {
  // Every such surface in the browser holds on to one of its few graphics contexts.
  if (process.env.EXPO_OS === 'web') return makeMemorySurface(width, height);
  // Without a colour space a phone would write a camera's wide colours down as the duller ones.
  const options = { colorSpace: ColorSpace.DisplayP3 };
  return (
    open(() => Skia.Surface.MakeOffscreen(width, height, options)) ??
    makeMemorySurface(width, height)
  );
}
