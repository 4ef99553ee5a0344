import { useRef, useState } from 'react';
import { View, type GestureResponderEvent } from 'react-native';

import { clamp } from '@/ui/clamp';
import { Control, Radius, Space } from '@/ui/tokens';

import { EditorColors } from '../editor-theme';
import { adjustableProps } from './adjustable';
import { KEEP_TOUCHES, mouseCursor } from './browser-input';
import { RAIL_SCALE, railTicks, snapAngle, stepAngle, type RailTick } from './dial';
import { EditorText } from './EditorText';

const LABEL_WIDTH = 40;
const MAJOR = { width: 2, height: 14, color: EditorColors.textMuted };
const MINOR = { width: 1, height: 8, color: EditorColors.textDisabled };

type EditorAngleRailProps = {
  /** Degrees under the pointer. */
  value: number;
  minimum: number;
  maximum: number;
  /** Receives whole degrees. */
  onChange: (degrees: number) => void;
  label: string;
};

/** A degree scale that scrolls under a fixed pointer. */
export function EditorAngleRail({
  value,
  minimum,
  maximum,
  onChange,
  label,
}: EditorAngleRailProps) {
  const [width, setWidth] = useState(0);
  const drag = useRef<{ anchor: number; degrees: number } | null>(null);

  function startDrag({ nativeEvent }: GestureResponderEvent) {
    if (!drag.current) drag.current = { anchor: nativeEvent.pageX, degrees: value };
    // On Android this keeps the scroll view around the rail from taking the touch.
    return true;
  }

  function moveDrag({ nativeEvent }: GestureResponderEvent) {
    if (!drag.current) return;
    const travelled = (nativeEvent.pageX - drag.current.anchor) / RAIL_SCALE;
    const degrees = clamp(drag.current.degrees - travelled, minimum, maximum);
    drag.current = { anchor: nativeEvent.pageX, degrees };
    onChange(snapAngle(degrees, minimum, maximum));
  }

  function endDrag() {
    drag.current = null;
  }

  return (
    <View
      {...adjustableProps({
        label,
        value,
        minimum,
        maximum,
        onStep: (direction) => onChange(stepAngle(value, direction, minimum, maximum)),
      })}
      testID="media-editor-slider"
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      onStartShouldSetResponder={() => true}
      onMoveShouldSetResponder={() => true}
      onResponderTerminationRequest={() => false}
      onResponderGrant={startDrag}
      onResponderMove={moveDrag}
      onResponderRelease={endDrag}
      onResponderTerminate={endDrag}
      style={[{ height: Control.md, overflow: 'hidden' }, KEEP_TOUCHES, mouseCursor('ew-resize')]}
    >
      {railTicks(value, minimum, maximum, width).map((tick) => (
        <Tick key={tick.degrees} {...tick} />
      ))}
      <View
        style={{
          position: 'absolute',
          top: 0,
          left: width / 2 - 1,
          width: 2,
          height: 20,
          backgroundColor: EditorColors.accent,
          pointerEvents: 'none',
        }}
      />
    </View>
  );
}

function Tick({ degrees, x, isMajor, isLabelled }: RailTick) {
  const line = isMajor ? MAJOR : MINOR;
  return (
    <View
      style={{
        position: 'absolute',
        top: 0,
        left: x - LABEL_WIDTH / 2,
        width: LABEL_WIDTH,
        alignItems: 'center',
        pointerEvents: 'none',
      }}
    >
      <View
        style={{
          width: line.width,
          height: line.height,
          borderRadius: Radius.pill,
          backgroundColor: line.color,
        }}
      />
      {isLabelled && (
        <EditorText
          size="label"
          color="textMuted"
          style={{ marginTop: Space.xs, textAlign: 'center' }}
        >
          {degrees}
        </EditorText>
      )}
    </View>
  );
}
