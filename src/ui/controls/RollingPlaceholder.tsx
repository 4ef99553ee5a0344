import { useState } from 'react';
import { Text, View, type StyleProp, type TextStyle } from 'react-native';
import Animated, { FadeInDown, FadeOutUp, LayoutAnimationConfig } from 'react-native-reanimated';

import { Layout, Motion } from '../tokens';
import { ClampedText } from './Text';

/** One line of text that rolls upward whenever it changes. Its first text just stands there. */
export function RollingPlaceholder({
  text,
  style,
}: {
  text: string;
  style?: StyleProp<TextStyle>;
}) {
  const [shownText, setShownText] = useState(text);
  const [hasRolled, setHasRolled] = useState(false);
  if (text !== shownText) {
    setShownText(text);
    setHasRolled(true);
  }

  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants">
      {/* Gives the height. The lines lie over it, so that a leaving one is not pushed aside. */}
      <Text style={style}>{'\u00A0'}</Text>
      {/* Once somebody types, the line goes at once instead of rolling over their text. */}
      <LayoutAnimationConfig skipExiting>
        <Animated.View
          key={text}
          style={Layout.fill}
          entering={hasRolled ? FadeInDown.duration(Motion.base) : undefined}
          exiting={FadeOutUp.duration(Motion.base)}
        >
          <ClampedText fullText={text} lines={1} style={style} />
        </Animated.View>
      </LayoutAnimationConfig>
    </View>
  );
}
