import path from 'node:path';
import { TextDecoder } from 'node:util';

import type { Skia } from '@shopify/react-native-skia';
import CanvasKitInit from 'canvaskit-wasm/bin/full/canvaskit';

/** The drawing library without a screen: the same engine as in the browser. */
export async function loadHeadlessSkia() {
  // The engine reads UTF-16, which the phone's own decoder does not know.
  Object.assign(globalThis, { TextDecoder });
  const bin = path.dirname(require.resolve('canvaskit-wasm/bin/full/canvaskit'));
  const canvasKit: unknown = await CanvasKitInit({
    locateFile: (file: string) => path.join(bin, file),
  });
  Object.assign(globalThis, { CanvasKit: canvasKit });
}

function refuseUndefined(methods: Record<string, (...values: unknown[]) => unknown>) {
  for (const name of Object.getOwnPropertyNames(methods).filter((each) => /^draw/.test(each))) {
    const draw = methods[name]!;
    methods[name] = function (...values) {
      if (values.includes(undefined)) throw new Error(`${name} takes no undefined on a phone`);
      return draw.apply(this, values);
    };
  }
}

/**
 * The library's types promise more than phones keep: there a paragraph builder can't be disposed
 * of, and a canvas reads every argument that it is given.
 */
function asOnPhones(api: typeof Skia) {
  const { JsiSkCanvas } = jest.requireActual(
    '@shopify/react-native-skia/lib/commonjs/skia/web/JsiSkCanvas',
  );
  refuseUndefined(JsiSkCanvas.prototype);
  const make = api.ParagraphBuilder.Make.bind(api.ParagraphBuilder);
  api.ParagraphBuilder.Make = (...options) =>
    Object.assign(make(...options), { dispose: undefined });
  return api;
}

/** Stands in for '@shopify/react-native-skia', which draws on screens and needs a phone or browser. */
export function headlessSkia() {
  const { JsiSkApi } = jest.requireActual('@shopify/react-native-skia/lib/commonjs/skia/web');
  const types = jest.requireActual('@shopify/react-native-skia/lib/commonjs/skia/types');
  let api: typeof Skia | undefined;
  return Object.defineProperty({ ...types }, 'Skia', {
    get: () => (api ??= asOnPhones(JsiSkApi((globalThis as { CanvasKit?: unknown }).CanvasKit))),
  });
}
