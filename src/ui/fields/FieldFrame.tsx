import { useState, type ReactNode, type Ref } from 'react';
import {
  TextInput,
  View,
  type FlexAlignType,
  type StyleProp,
  type TextInputProps,
  type TextStyle,
  type ViewStyle,
} from 'react-native';

import { ClampedText } from '../controls/Text';
import { useTheme } from '../theme';
import { Control, Layout, Radius, Space } from '../tokens';

const SHAPES = {
  box: { radius: Radius.md, minHeight: Control.lg },
  pill: { radius: Radius.pill, minHeight: Control.md },
} as const;

type FieldFrameProps = {
  focused?: boolean;
  error?: boolean;
  hovered?: boolean;
  variant?: keyof typeof SHAPES;
  align?: FlexAlignType;
  /** The least height; the content may grow it. */
  height?: number;
  /** A quiet fill, and no visible border at rest. */
  flat?: boolean;
  leading?: ReactNode;
  trailing?: ReactNode;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** The bordered row that every input sits in; the border colour alone shows its state. */
export function FieldFrame({
  focused = false,
  error = false,
  hovered = false,
  variant = 'box',
  align = 'center',
  height = SHAPES[variant].minHeight,
  flat = false,
  leading,
  trailing,
  style,
  children,
}: FieldFrameProps) {
  const theme = useTheme();

  let borderColor = flat ? 'transparent' : theme.border;
  if (hovered) borderColor = theme.borderHover;
  if (focused) borderColor = theme.tint;
  if (error) borderColor = theme.danger;

  return (
    <View
      style={[
        {
          flexDirection: 'row',
          alignItems: align,
          gap: Space.md,
          minHeight: height,
          paddingHorizontal: Space.lg,
          borderWidth: 1,
          borderRadius: SHAPES[variant].radius,
          borderColor,
          backgroundColor: flat ? theme.backgroundElement : theme.surface,
        },
        style,
      ]}
    >
      {leading}
      {children}
      {trailing}
    </View>
  );
}

/** For a text input inside a frame, which shows the focus in its place. */
export const FIELD_INPUT_RESET: TextStyle = {
  flexGrow: 1,
  flexShrink: 1,
  minWidth: 0,
  paddingVertical: 0,
  alignSelf: 'stretch',
  textAlignVertical: 'center',
  outlineStyle: 'solid',
  outlineWidth: 0,
};

/** For the container of a `SingleLineInput` inside a frame. */
export const SINGLE_LINE_INPUT_FRAME: ViewStyle = {
  flexGrow: 1,
  flexShrink: 1,
  minWidth: 0,
  alignSelf: 'stretch',
  justifyContent: 'center',
};

export function singleLineMinHeight(fontSize: number, verticalInset: number) {
  return Math.ceil(fontSize * 1.5 + verticalInset * 2);
}

// Shared by the input and its drawn placeholder, so that their lines coincide.
// Android's theme would pad the sides of the input alone.
const LINE: TextStyle = {
  includeFontPadding: false,
  textAlignVertical: 'center',
  paddingHorizontal: 0,
};

type SingleLineInputProps = Omit<TextInputProps, 'multiline' | 'numberOfLines'> & {
  ref?: Ref<TextInput>;
  /** Given together with a placeholder, the placeholder is drawn here and ends in an ellipsis. */
  containerStyle?: StyleProp<ViewStyle>;
};

export function SingleLineInput({
  containerStyle,
  placeholder,
  placeholderTextColor,
  style,
  onChangeText,
  ...rest
}: SingleLineInputProps) {
  const [ownText, setOwnText] = useState(rest.defaultValue ?? '');

  if (!containerStyle || !placeholder) {
    return (
      <TextInput
        {...rest}
        placeholder={placeholder}
        placeholderTextColor={placeholderTextColor}
        onChangeText={onChangeText}
        style={[LINE, containerStyle as StyleProp<TextStyle>, style]}
      />
    );
  }

  function handleChangeText(text: string) {
    if (rest.value === undefined) setOwnText(text);
    onChangeText?.(text);
  }

  const isEmpty = (rest.value ?? ownText) === '';
  return (
    <View style={containerStyle}>
      {isEmpty && (
        <View
          aria-hidden
          importantForAccessibility="no-hide-descendants"
          style={[Layout.fill, { justifyContent: 'center', pointerEvents: 'none' }]}
        >
          <ClampedText
            fullText={placeholder}
            lines={1}
            allowFontScaling={rest.allowFontScaling}
            maxFontSizeMultiplier={rest.maxFontSizeMultiplier}
            style={[LINE, style, { flexGrow: 0, alignSelf: 'auto', color: placeholderTextColor }]}
          />
        </View>
      )}
      <TextInput
        {...rest}
        accessibilityLabel={rest.accessibilityLabel ?? placeholder}
        onChangeText={handleChangeText}
        style={[
          LINE,
          style,
          {
            flexGrow: 1,
            flexShrink: 1,
            minWidth: 0,
            alignSelf: 'stretch',
            backgroundColor: 'transparent',
          },
        ]}
      />
    </View>
  );
}
