import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { Photo } from '@/data/media/Photo';
import { Icon } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { useTranslate } from '@/ui/i18n';
import { Layout } from '@/ui/tokens';

import { MIN_SCALE, type Size } from './motion/geometry';
import type { ViewerValues } from './motion/useViewerMotion';
import { ViewerColors } from './viewer-colors';
import type { ViewerImage } from './viewer-image';

type SlideProps = Size & {
  image: ViewerImage;
  slide: number;
  isCurrent: boolean;
  transform: Pick<ViewerValues, 'activeIndex' | 'scale' | 'x' | 'y'>;
  onNaturalSize: (id: string, size: Size) => void;
};

/** One page of the viewer. */
export function Slide({
  image,
  slide,
  isCurrent,
  width,
  height,
  transform: { activeIndex, scale, x, y },
  onNaturalSize,
}: SlideProps) {
  const { translate } = useTranslate();
  const [isLoading, setIsLoading] = useState(true);

  const zoom = useAnimatedStyle(() => {
    const isActive = activeIndex.get() === slide;
    return {
      transform: [
        { translateX: isActive ? x.get() : 0 },
        { translateY: isActive ? y.get() : 0 },
        { scale: isActive ? scale.get() : MIN_SCALE },
      ],
    };
  });

  return (
    <View
      aria-hidden={!isCurrent}
      testID={`image-viewer-slide-${slide}`}
      // A zoomed image must not reach into the neighbour that is being pulled in.
      style={{ position: 'absolute', left: slide * width, width, height, overflow: 'hidden' }}
    >
      <Animated.View style={[Layout.fillCentered, zoom]}>
        {isLoading && <Loader size={36} color={ViewerColors.ink} />}
        <Photo
          uri={image.uri}
          cacheKey={image.cacheKey}
          displayWidth={width}
          recyclingKey={image.id}
          contentFit="contain"
          transition={0}
          loading="eager"
          accessibilityLabel={translate('imageViewer.image')}
          style={StyleSheet.absoluteFill}
          fallback={
            <View testID="image-viewer-failed">
              <Icon name="image-outline" size="xxl" color={ViewerColors.failed} />
            </View>
          }
          onLoadStart={() => setIsLoading(true)}
          onLoad={({ source }) => {
            onNaturalSize(image.id, { width: source.width, height: source.height });
            setIsLoading(false);
          }}
          onError={() => {
            setIsLoading(false);
            image.onLost?.();
          }}
        />
      </Animated.View>
    </View>
  );
}
