import { useRef, useState } from 'react';
import { View, type GestureResponderEvent } from 'react-native';

import { Radius, Space } from '@/ui/tokens';

import { EditorColors } from '../editor-theme';
import { adjustableProps } from './adjustable';
import { mouseCursor, SHARE_TOUCHES } from './browser-input';
import { sliderFraction, sliderValueAt, stepSlider } from './dial';

const TRACK_HEIGHT = 24;
const THUMB = 20;
const MARK = { width: 2, height: 6 };
const LINE_HEIGHT = 2;

// Touches go through to the track, so that they are measured on it wherever the finger lies.
const centred = (height: number) =>
  ({ position: 'absolute', top: (TRACK_HEIGHT - height) / 2, pointerEvents: 'none' }) as const;

type EditorSliderProps = {
  value: number;
  minimum: number;
  maximum: number;
  step: number;
  onChange: (value: number) => void;
  /** Hears the values under a finger in place of `onChange`, until `onRelease`. */
  onSlide?: (value: number) => void;
  onRelease?: () => void;
  label: string;
  marks?: number;
};

export function EditorSlider({
  value,
  minimum,
  maximum,
  step,
  onChange,
  onSlide = onChange,
  onRelease,
  label,
  marks = 5,
}: EditorSliderProps) {
  const [width, setWidth] = useState(0);
  const trackLeft = useRef(0);
  const range = { minimum, maximum, step };
  const thumb = sliderFraction(value, range) * width;

  function follow({ nativeEvent }: GestureResponderEvent) {
    if (width > 0) onSlide(sliderValueAt(nativeEvent.pageX - trackLeft.current, width, range));
  }

  function grab(event: GestureResponderEvent) {
    // Later on Android measures `locationX` in whatever view the finger has slipped onto.
    trackLeft.current = event.nativeEvent.pageX - event.nativeEvent.locationX;
    follow(event);
  }

  return (
    <View style={{ paddingHorizontal: Space.xl, paddingVertical: Space.xs }}>
      <View
        {...adjustableProps({
          label,
          value,
          minimum,
          maximum,
          onStep: (direction) => onChange(stepSlider(value, direction, range)),
        })}
        testID="media-editor-slider"
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        onStartShouldSetResponder={() => true}
        onMoveShouldSetResponder={() => true}
        onResponderGrant={grab}
        onResponderMove={follow}
        onResponderRelease={onRelease}
        onResponderTerminate={onRelease}
        style={[{ height: TRACK_HEIGHT }, SHARE_TOUCHES, mouseCursor('pointer')]}
      >
        {Array.from({ length: marks }, (_, index) => (
          <View
            key={index}
            style={{
              ...centred(MARK.height),
              ...MARK,
              left: (index / Math.max(1, marks - 1)) * width - MARK.width / 2,
              borderRadius: Radius.pill,
              backgroundColor: EditorColors.textDisabled,
            }}
          />
        ))}
        <View
          style={{
            ...centred(LINE_HEIGHT),
            left: 0,
            width: thumb,
            height: LINE_HEIGHT,
            backgroundColor: EditorColors.textMuted,
          }}
        />
        <View
          style={{
            ...centred(THUMB),
            left: thumb - THUMB / 2,
            width: THUMB,
            height: THUMB,
            borderRadius: Radius.pill,
            borderWidth: 2,
            borderColor: EditorColors.panel,
            backgroundColor: EditorColors.accent,
          }}
        />
      </View>
    </View>
  );
}
