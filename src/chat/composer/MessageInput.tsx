import { useState, type Ref } from 'react';
import {
  TextInput,
  View,
  type LayoutChangeEvent,
  type TextInputKeyPressEvent,
  type TextStyle,
} from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { MAX_MESSAGE_LENGTH } from '@/data/conversations/records';
import { clamp } from '@/ui/clamp';
import { Text } from '@/ui/controls/Text';
import { useFocus } from '@/ui/device';
import { FIELD_INPUT_RESET } from '@/ui/fields/FieldFrame';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Easings, Motion, Radius, Space, Type } from '@/ui/tokens';

const IS_WEB = process.env.EXPO_OS === 'web';
const HEIGHT = { min: 38, grown: 40, max: 120 };
const BORDER = 1;
const GROWTH = { duration: Motion.quick, easing: Easings.inOut };

const WRITING: TextStyle = {
  ...Type.body,
  lineHeight: 20,
  paddingHorizontal: Space.lg,
  paddingTop: Space.sm,
  paddingBottom: Space.sm,
  includeFontPadding: false,
};

// A scroll bar would flash up whenever the field is still growing.
const NO_SCROLL_BAR = IS_WEB && ({ scrollbarWidth: 'none' } as TextStyle);

/** An Enter that ends the composing of a character is not meant for us; Safari tells so by 229. */
function isSendKey({ nativeEvent }: TextInputKeyPressEvent) {
  const { key, shiftKey, isComposing, keyCode } = nativeEvent as KeyboardEvent;
  return key === 'Enter' && !shiftKey && !isComposing && keyCode !== 229;
}

type MessageInputProps = {
  ref?: Ref<TextInput>;
  value: string;
  onChange: (text: string) => void;
  onSubmit: () => void;
};

/** A pill that grows with its text. */
export function MessageInput({ ref, value, onChange, onSubmit }: MessageInputProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { isFocused, focusProps } = useFocus();
  const [isGrown, setIsGrown] = useState(false);
  const height = useSharedValue(HEIGHT.min);
  const growth = useAnimatedStyle(() => ({ height: height.get() }));

  function handleTextLayout({ nativeEvent }: LayoutChangeEvent) {
    const wanted = nativeEvent.layout.height + 2 * BORDER;
    setIsGrown(wanted > HEIGHT.grown);
    height.set(withTiming(clamp(wanted, HEIGHT.min, HEIGHT.max), GROWTH));
  }

  function handleBrowserKey(event: TextInputKeyPressEvent) {
    if (!isSendKey(event)) return;
    event.preventDefault();
    onSubmit();
  }

  return (
    <Animated.View
      style={[
        {
          overflow: 'hidden',
          borderWidth: BORDER,
          borderColor: isFocused ? theme.tint : theme.border,
          borderRadius: isGrown ? Radius.md : Radius.pill,
          backgroundColor: theme.background,
        },
        growth,
      ]}
    >
      {/* An input whose height is set never reports that its text has shrunk; this copy does. */}
      <View
        aria-hidden
        onLayout={handleTextLayout}
        style={{
          position: 'absolute',
          bottom: 0,
          left: 0,
          right: 0,
          opacity: 0,
          pointerEvents: 'none',
        }}
      >
        <Text style={WRITING}>{`${value}\u200b`}</Text>
      </View>
      <TextInput
        {...focusProps}
        ref={ref}
        multiline
        value={value}
        onChangeText={onChange}
        maxLength={MAX_MESSAGE_LENGTH}
        placeholder={translate('chats.messagePlaceholder')}
        accessibilityLabel={translate('chats.messagePlaceholder')}
        placeholderTextColor={theme.textSecondary}
        enterKeyHint="send"
        submitBehavior="submit"
        onSubmitEditing={onSubmit}
        onKeyPress={IS_WEB ? handleBrowserKey : undefined}
        style={[
          FIELD_INPUT_RESET,
          WRITING,
          NO_SCROLL_BAR,
          { flexBasis: 0, color: theme.text, textAlignVertical: isGrown ? 'top' : 'center' },
        ]}
      />
    </Animated.View>
  );
}
