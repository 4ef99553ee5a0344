import { View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { useTranslate } from '@/ui/i18n';
import { Radius } from '@/ui/tokens';

import type { CropHandle } from '../crop-geometry';
import { EditorColors } from '../editor-theme';
import type { Rect } from '../scene/geometry';

/** How near to a handle, in stage points, a touch takes it. */
export const HANDLE_HIT = 28;

export const ALL_HANDLES: readonly CropHandle[] = ['nw', 'ne', 'se', 'sw', 'n', 'e', 's', 'w'];
export const CORNER_HANDLES: readonly CropHandle[] = ['nw', 'ne', 'se', 'sw'];

const HANDLE_NAMES = {
  nw: 'topLeft',
  n: 'top',
  ne: 'topRight',
  e: 'right',
  se: 'bottomRight',
  s: 'bottom',
  sw: 'bottomLeft',
  w: 'left',
} as const;

const EDGE_LENGTH = HANDLE_HIT * 1.6;
const MARK_LENGTH = 22;
const MARK_WIDTH = 4;
const BORDER = 1.5;

type EditorCropOverlayProps = {
  frame: Rect;
  /** The frame as gestures move it. */
  animatedFrame?: SharedValue<Rect>;
  circular: boolean;
  handles: readonly CropHandle[];
  /** Arrow keys on a focused handle, in the browser. */
  onHandleKey: (handle: CropHandle, key: string) => void;
};

/** The crop frame with its handles. Touches go through to the stage beneath. */
export function EditorCropOverlay({
  frame,
  animatedFrame,
  circular,
  handles,
  onHandleKey,
}: EditorCropOverlayProps) {
  const outline = useAnimatedStyle(() => {
    const { x, y, width, height } = animatedFrame?.get() ?? frame;
    return { left: x, top: y, width, height };
  });
  return (
    <Animated.View
      testID="image-cropper-frame"
      style={[
        {
          position: 'absolute',
          borderWidth: BORDER,
          borderColor: EditorColors.onPhoto,
          borderRadius: circular ? Radius.pill : 0,
          pointerEvents: 'none',
        },
        outline,
      ]}
    >
      {handles.map((handle) => (
        <Handle key={handle} handle={handle} onKey={(key) => onHandleKey(handle, key)} />
      ))}
    </Animated.View>
  );
}

function boxOf(handle: CropHandle): ViewStyle {
  const isCorner = handle.length === 2;
  const width = isCorner || handle === 'e' || handle === 'w' ? HANDLE_HIT : EDGE_LENGTH;
  const height = isCorner || handle === 'n' || handle === 's' ? HANDLE_HIT : EDGE_LENGTH;
  // The frame's border lies inside it, and the boxes are placed from the border's inner edge.
  const beyond = -HANDLE_HIT / 2 - BORDER;
  return {
    position: 'absolute',
    width,
    height,
    alignItems: 'center',
    justifyContent: 'center',
    ...(handle.includes('w') && { left: beyond }),
    ...(handle.includes('e') && { right: beyond }),
    ...(handle.includes('n') && { top: beyond }),
    ...(handle.includes('s') && { bottom: beyond }),
    ...((handle === 'n' || handle === 's') && { left: '50%', marginLeft: -width / 2 }),
    ...((handle === 'e' || handle === 'w') && { top: '50%', marginTop: -height / 2 }),
  };
}

function markOf(handle: CropHandle): ViewStyle {
  const color = EditorColors.onPhoto;
  if (handle === 'n' || handle === 's') {
    return { width: MARK_LENGTH, height: MARK_WIDTH, borderRadius: 2, backgroundColor: color };
  }
  if (handle === 'e' || handle === 'w') {
    return { width: MARK_WIDTH, height: MARK_LENGTH, borderRadius: 2, backgroundColor: color };
  }
  return {
    position: 'absolute',
    width: MARK_LENGTH,
    height: MARK_LENGTH,
    borderColor: color,
    ...(handle.includes('w')
      ? { left: HANDLE_HIT / 2, borderLeftWidth: MARK_WIDTH }
      : { right: HANDLE_HIT / 2, borderRightWidth: MARK_WIDTH }),
    ...(handle.includes('n')
      ? { top: HANDLE_HIT / 2, borderTopWidth: MARK_WIDTH }
      : { bottom: HANDLE_HIT / 2, borderBottomWidth: MARK_WIDTH }),
  };
}

function Handle({ handle, onKey }: { handle: CropHandle; onKey: (key: string) => void }) {
  const { translate } = useTranslate();
  const keys =
    process.env.EXPO_OS === 'web'
      ? {
          onKeyDown: (event: { key: string; preventDefault: () => void }) => {
            if (!event.key.startsWith('Arrow')) return;
            event.preventDefault();
            onKey(event.key);
          },
        }
      : null;
  return (
    <View
      accessible
      tabIndex={0}
      accessibilityRole="button"
      accessibilityLabel={translate(`mediaEditor.cropHandles.${HANDLE_NAMES[handle]}`)}
      testID={`image-cropper-handle-${handle}`}
      style={boxOf(handle)}
      {...keys}
    >
      <View style={markOf(handle)} />
    </View>
  );
}
