import { useEffect, useRef } from 'react';
import { useAnimatedReaction } from 'react-native-reanimated';

import { drawFrame } from './draw-frame';
import { openScreen } from './screen';
import type { StageCanvasProps } from './StageCanvas';

export function StageCanvas({ size, content, cropView, cropFrame, label }: StageCanvasProps) {
  const element = useRef<HTMLCanvasElement>(null);
  const screen = useRef<ReturnType<typeof openScreen> | null>(null);

  useEffect(() => {
    const opened = openScreen(element.current!);
    screen.current = opened;
    return () => {
      screen.current = null;
      opened.close();
    };
  }, []);

  useEffect(() => {
    screen.current?.show(size, (canvas) =>
      drawFrame(canvas, content, cropView.get(), cropFrame.get()),
    );
  }, [size, content, cropView, cropFrame]);

  useAnimatedReaction(
    () => [cropView.get(), cropFrame.get()],
    () => screen.current?.refresh(),
  );

  return (
    <canvas
      ref={element}
      role="img"
      aria-label={label}
      data-testid="media-editor-canvas"
      style={{ display: 'block', width: size.width, height: size.height }}
    />
  );
}
