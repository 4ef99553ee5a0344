import type { SkCanvas } from '@shopify/react-native-skia';
import { JsiSkCanvas } from '@shopify/react-native-skia/lib/module/skia/web/JsiSkCanvas';
import type { CanvasKit, Surface } from 'canvaskit-wasm';

import type { Size } from '../scene/geometry';

type Draw = (canvas: SkCanvas) => void;

/**
 * A canvas element that the drawing library paints on. The library's own view leaves memory behind
 * with every change of size and every frame, which a photo of fifty megabytes does not forgive.
 */
export function openScreen(element: HTMLCanvasElement, onLost: () => void) {
  const canvasKit = (globalThis as unknown as { CanvasKit: CanvasKit }).CanvasKit;
  const handle = canvasKit.GetWebGLContext(element);
  const gpu = handle ? canvasKit.MakeWebGLContext(handle) : null;
  let surface: Surface | null = null;
  let size: Size = { width: 0, height: 0 };
  let draw: Draw | null = null;
  let frame = 0;
  element.addEventListener('webglcontextlost', onLost);

  function resize() {
    const width = Math.round(size.width * devicePixelRatio);
    const height = Math.round(size.height * devicePixelRatio);
    if (surface && element.width === width && element.height === height) return;
    surface?.delete();
    element.width = width;
    element.height = height;
    surface = gpu
      ? canvasKit.MakeOnScreenGLSurface(gpu, width, height, canvasKit.ColorSpace.SRGB)
      : canvasKit.MakeSWCanvasSurface(element);
  }

  function paint() {
    frame = 0;
    if (!draw || size.width < 1 || size.height < 1) return;
    resize();
    if (!surface) return;
    const canvas = surface.getCanvas();
    canvas.clear(canvasKit.TRANSPARENT);
    canvas.save();
    canvas.scale(devicePixelRatio, devicePixelRatio);
    draw(new JsiSkCanvas(canvasKit, canvas));
    canvas.restore();
    surface.flush();
  }

  function refresh() {
    frame ||= requestAnimationFrame(paint);
  }

  return {
    refresh,
    show(nextSize: Size, nextDraw: Draw) {
      size = nextSize;
      draw = nextDraw;
      refresh();
    },
    close() {
      element.removeEventListener('webglcontextlost', onLost);
      cancelAnimationFrame(frame);
      draw = null;
      surface?.delete();
      gpu?.releaseResourcesAndAbandonContext();
      gpu?.delete();
      if (handle) canvasKit.deleteContext(handle);
      element.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
    },
  };
}
