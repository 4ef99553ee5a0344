import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { photoRect, type CropView } from '../crop-geometry';

/** Invisible; tells automated tests where the photo lies under the crop frame. */
export function PhotoOutline({ view }: { view: SharedValue<CropView> }) {
  const place = useAnimatedStyle(() => {
    const { x, y, width, height } = photoRect(view.get());
    return { left: x, top: y, width, height };
  });
  return (
    <Animated.View
      aria-hidden
      testID="image-cropper-photo"
      style={[{ position: 'absolute', pointerEvents: 'none' }, place]}
    />
  );
}
