import {
  PaintStyle,
  Skia,
  StrokeCap,
  StrokeJoin,
  type SkCanvas,
  type SkPaint,
} from '@shopify/react-native-skia';

interface Disposable {
  dispose(): void;
}

/** Uses something held outside the script engine's memory and releases it, also on failure. */
export function using<T extends Disposable, R>(resource: T, work: (resource: T) => R): R {
  try {
    return work(resource);
  } finally {
    resource.dispose();
  }
}

export function withFill<R>(color: string, draw: (paint: SkPaint) => R): R {
  return using(Skia.Paint(), (paint) => {
    paint.setAntiAlias(true);
    paint.setColor(Skia.Color(color));
    return draw(paint);
  });
}

export function withLine<R>(color: string, width: number, draw: (paint: SkPaint) => R): R {
  return withFill(color, (paint) => {
    paint.setStyle(PaintStyle.Stroke);
    paint.setStrokeWidth(width);
    paint.setStrokeCap(StrokeCap.Round);
    paint.setStrokeJoin(StrokeJoin.Round);
    return draw(paint);
  });
}

/** Restores the canvas after the drawing, whatever it did to its position and clip. */
export function isolated(canvas: SkCanvas, draw: () => void) {
  canvas.save();
  try {
    draw();
  } finally {
    canvas.restore();
  }
}

export const roundedRect = (x: number, y: number, width: number, height: number, radius: number) =>
  Skia.RRectXY(Skia.XYWHRect(x, y, width, height), radius, radius);
