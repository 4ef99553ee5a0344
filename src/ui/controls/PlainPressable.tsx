import type { Ref } from 'react';
import { Pressable, View, type PressableProps } from 'react-native';

import { isSecondTap, swallowSecondTap } from '../overlays/TapShield';

/** Browsers know no `hitSlop`: a child that reaches out as far takes those presses. */
function Slop({ reach }: { reach: NonNullable<PressableProps['hitSlop']> }) {
  const sides =
    typeof reach === 'number' ? { top: reach, right: reach, bottom: reach, left: reach } : reach;
  const { top = 0, right = 0, bottom = 0, left = 0 } = sides;
  return (
    <View
      style={{ position: 'absolute', top: -top, right: -right, bottom: -bottom, left: -left }}
    />
  );
}

export type PlainPressableProps = PressableProps & {
  ref?: Ref<View>;
  /** Its press lets others move under the finger: they don't get the second half of a double tap. */
  movesOthers?: boolean;
};

/** The platform's pressable view, for a control that draws its pressed look itself. */
export function PlainPressable({
  children,
  onPress,
  movesOthers = false,
  ...rest
}: PlainPressableProps) {
  const { hitSlop } = rest;
  const props: PressableProps = {
    ...rest,
    onPress:
      onPress &&
      ((event) => {
        if (isSecondTap()) return;
        if (movesOthers) swallowSecondTap();
        onPress(event);
      }),
  };
  if (process.env.EXPO_OS !== 'web' || !hitSlop)
    return <Pressable {...props}>{children}</Pressable>;
  return (
    <Pressable {...props}>
      {(state) => (
        <>
          <Slop reach={hitSlop} />
          {typeof children === 'function' ? children(state) : children}
        </>
      )}
    </Pressable>
  );
}
