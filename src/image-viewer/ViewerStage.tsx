import { StatusBar } from 'expo-status-bar';
import { useEffect, useRef, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { prefetchPhotos } from '@/data/media/variants';
import { clamp } from '@/ui/clamp';
import { useIsDesktop } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { Layout } from '@/ui/tokens';
import { UNTOUCHABLE } from '@/ui/touches';
import { usePassingStatus } from '@/ui/usePassingStatus';
import { useWheelZoom } from '@/ui/useWheelZoom';

import { backdropOpacity, containSize, PAN_DISMISS, type Size } from './motion/geometry';
import { useViewerGestures } from './motion/useViewerGestures';
import { useViewerKeyboard } from './motion/useViewerKeyboard';
import { useViewerMotion } from './motion/useViewerMotion';
import { useImageAction } from './saving/useImageAction';
import { Slide } from './Slide';
import { useShownImage } from './useShownImage';
import { ViewerColors } from './viewer-colors';
import type { ViewerImage } from './viewer-image';
import { ViewerArrows, ViewerStatus, ViewerTopBar } from './ViewerBars';

type ViewerStageProps = {
  /** At least one. */
  images: readonly ViewerImage[];
  initialIndex: number;
  onClose: () => void;
};

/** The strip of images with its gestures, and the controls above it. */
export function ViewerStage({ images, initialIndex, onClose }: ViewerStageProps) {
  const { translate } = useTranslate();
  const { width, height } = useWindowDimensions();
  const isDesktop = useIsDesktop();
  const root = useRef<View>(null);
  const { status, showStatus } = usePassingStatus();
  const { busyAction, runImageAction } = useImageAction((outcome) =>
    showStatus(outcome && { text: translate(outcome.textKey), failed: outcome.failed }),
  );
  const [naturalSizes, setNaturalSizes] = useState<Record<string, Size>>({});

  const count = images.length;
  const { index, opening, commitIndex } = useShownImage(images, initialIndex, () =>
    showStatus(null),
  );
  const image = images[index]!;
  const viewport = { width, height };
  const natural = naturalSizes[image.id] ?? image;
  const display = containSize(natural.width, natural.height, viewport);
  const motion = useViewerMotion({ opening, startIndex: index, viewport, display });
  const { values } = motion;
  const gestures = useViewerGestures({ values, viewport, count, commitIndex, onClose });

  function goToIndex(wanted: number) {
    const next = clamp(wanted, 0, count - 1);
    if (next === index) return;
    commitIndex(next);
    motion.turnTo(next);
  }
  const step = (direction: 1 | -1) => goToIndex(index + direction);

  useViewerKeyboard({ onStep: step, onZoom: motion.zoomBy, onReset: motion.resetZoom });
  useWheelZoom(root, { onZoomAt: motion.zoomAt });

  useEffect(() => {
    const neighbours = [images[index + 1], images[index - 1]];
    prefetchPhotos(
      neighbours.flatMap((neighbour) => neighbour?.uri ?? []),
      width,
    );
  }, [images, index, width]);

  const { panMode, y, pagerX } = values;
  const backdrop = useAnimatedStyle(() => ({
    opacity: panMode.get() === PAN_DISMISS ? backdropOpacity(y.get(), height) : 1,
  }));
  const strip = useAnimatedStyle(() => ({ transform: [{ translateX: pagerX.get() }] }));

  const keepNaturalSize = (id: string, size: Size) =>
    setNaturalSizes((known) => (known[id] ? known : { ...known, [id]: size }));

  return (
    <View
      ref={root}
      accessibilityViewIsModal
      onAccessibilityEscape={onClose}
      testID="image-viewer"
      style={{ flex: 1 }}
    >
      <StatusBar style="light" />
      <Animated.View
        testID="image-viewer-backdrop"
        style={[Layout.fill, UNTOUCHABLE, { backgroundColor: ViewerColors.backdrop }, backdrop]}
      />
      <GestureDetector gesture={gestures}>
        <View collapsable={false} style={[Layout.fill, { overflow: 'hidden' }]}>
          <Animated.View style={[UNTOUCHABLE, { width: width * count, height }, strip]}>
            {images.map(
              (shown, slide) =>
                Math.abs(slide - index) <= 1 && (
                  <Slide
                    key={shown.id}
                    image={shown}
                    slide={slide}
                    isCurrent={slide === index}
                    width={width}
                    height={height}
                    transform={values}
                    onNaturalSize={keepNaturalSize}
                  />
                ),
            )}
          </Animated.View>
        </View>
      </GestureDetector>
      <ViewerTopBar
        index={index}
        count={count}
        busyAction={busyAction}
        onAction={(action) => runImageAction(action, image)}
      />
      {isDesktop && count > 1 && <ViewerArrows index={index} count={count} onStep={step} />}
      {status && <ViewerStatus text={status.text} />}
    </View>
  );
}
