import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useAnimatedReaction } from 'react-native-reanimated';

import { drawFrame } from './draw-frame';
import { openScreen } from './screen';
import type { StageCanvasProps } from './StageCanvas';

export function StageCanvas(props: StageCanvasProps) {
  // Phones take the graphics from a page that waits in the background; a new element gets new ones.
  const [losses, setLosses] = useState(0);
  return <Screen key={losses} {...props} onLost={() => setLosses(losses + 1)} />;
}

type ScreenProps = StageCanvasProps & { onLost: () => void };

function Screen({ size, content, cropView, cropFrame, label, onLost }: ScreenProps) {
  const reportLoss = useEffectEvent(onLost);
  const element = useRef<HTMLCanvasElement>(null);
  const screen = useRef<ReturnType<typeof openScreen> | null>(null);

  useEffect(() => {
    const opened = openScreen(element.current!, () => reportLoss());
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
