import { useLayoutEffect, useRef } from 'react';
import { Text, type StyleProp, type View, type ViewStyle } from 'react-native';

import { useFocus } from '../device';
import { useTheme } from '../theme';
import { Control, MaxFontScale, Radius, rung, Space, Type, type ColorKey } from '../tokens';
import { Icon, type IconName } from './Icon';
import { Loader } from './Loader';
import { Pressable } from './Pressable';

const VARIANTS = {
  primary: { fill: 'tintSolid', content: 'onTint', borderWidth: 0 },
  secondary: { fill: 'surface', content: 'text', borderWidth: 1 },
  danger: { fill: 'danger', content: 'onTint', borderWidth: 0 },
  tonal: { fill: 'tintSoft', content: 'onTintSoft', borderWidth: 0 },
} as const satisfies Record<string, { fill: ColorKey; content: ColorKey; borderWidth: number }>;

const SIZES = {
  md: {
    box: { minHeight: Control.lg, paddingVertical: Space.lg, paddingHorizontal: Space.xl },
    label: { ...Type.bodyLarge, letterSpacing: 0.2 },
    icon: 'md',
    loader: 20,
  },
  compact: {
    box: { minHeight: Control.md, paddingVertical: Space.md, paddingHorizontal: Space.lg },
    label: { ...rung('body', 'semibold'), letterSpacing: 0.1 },
    icon: 'sm',
    loader: 18,
  },
  sm: {
    box: { minHeight: Control.sm, paddingVertical: Space.sm, paddingHorizontal: Space.md },
    label: { ...Type.label, letterSpacing: 0.2 },
    icon: 'sm',
    loader: 16,
  },
} as const;

export type ButtonProps = {
  title: string;
  onPress?: () => void;
  variant?: keyof typeof VARIANTS;
  size?: keyof typeof SIZES;
  loading?: boolean;
  /** The title stays beside the spinner, for one that tells how far the work is. */
  keepsTitle?: boolean;
  disabled?: boolean;
  icon?: IconName;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
  testID?: string;
};

export function Button({
  title,
  onPress,
  variant = 'primary',
  size = 'md',
  loading = false,
  keepsTitle = false,
  disabled = false,
  icon,
  style,
  accessibilityLabel,
  testID,
}: ButtonProps) {
  const theme = useTheme();
  const { fill, content, borderWidth } = VARIANTS[variant];
  const { box, label, icon: iconSize, loader } = SIZES[size];
  const isDisabled = disabled || loading;
  const color = theme[content];

  // A browser takes the focus from a disabled button, so one that is busy or has it is only marked as such.
  const { isFocused, focusProps } = useFocus();
  const keepsFocus = process.env.EXPO_OS === 'web' && (loading || (disabled && isFocused));
  const button = useRef<View>(null);
  useLayoutEffect(() => {
    if (!keepsFocus) return;
    const element = button.current as unknown as HTMLButtonElement;
    element.ariaDisabled = 'true';
    return () => {
      element.ariaDisabled = null;
    };
  }, [keepsFocus]);

  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel ?? title}
      {...focusProps}
      testID={testID}
      ref={button}
      aria-busy={loading}
      disabled={isDisabled && !keepsFocus}
      feedback={keepsFocus ? 'none' : 'control'}
      onPress={keepsFocus ? undefined : onPress}
      style={[
        {
          alignItems: 'center',
          justifyContent: 'center',
          flexDirection: 'row',
          gap: Space.sm,
          flexShrink: 1,
          maxWidth: '100%',
          borderRadius: Radius.pill,
          backgroundColor: theme[fill],
          // The plain border is lost on the dark cards on which these buttons mostly stand.
          borderColor: theme.borderHover,
          borderWidth,
        },
        box,
        isDisabled && !(loading && keepsTitle) && { opacity: 0.45 },
        style,
      ]}
    >
      {loading && <Loader size={loader} color={color} />}
      {(!loading || keepsTitle) && (
        <>
          {icon && <Icon name={icon} size={iconSize} color={color} />}
          <Text
            maxFontSizeMultiplier={MaxFontScale.chrome}
            style={[label, { color, textAlign: 'center', flexShrink: 1 }]}
          >
            {title}
          </Text>
        </>
      )}
    </Pressable>
  );
}
