import { Text } from '@/ui/controls/Text';
import { useFocus } from '@/ui/device';
import { AmountInput } from '@/ui/fields/AmountInput';
import {
  FIELD_INPUT_RESET,
  FieldFrame,
  SINGLE_LINE_INPUT_FRAME,
  singleLineMinHeight,
} from '@/ui/fields/FieldFrame';
import { useTheme } from '@/ui/theme';
import { Radius, rung, Space, Type } from '@/ui/tokens';

const SIZES = {
  md: {
    prefix: 'bodyStrong',
    text: rung('bodyLarge', 'semibold'),
    height: singleLineMinHeight(16, 11),
    radius: Radius.md,
  },
  compact: {
    prefix: 'labelStrong',
    text: Type.label,
    height: singleLineMinHeight(13, 9),
    radius: Radius.sm,
  },
} as const;

type PriceFieldProps = {
  value: string;
  /** Gets the digits of what was typed. */
  onChange: (digits: string) => void;
  placeholder: string;
  size?: keyof typeof SIZES;
  onSubmit?: () => void;
};

export function PriceField({
  value,
  onChange,
  placeholder,
  size = 'md',
  onSubmit,
}: PriceFieldProps) {
  const theme = useTheme();
  const { isFocused, focusProps } = useFocus();
  const { prefix, text, height, radius } = SIZES[size];
  return (
    <FieldFrame
      focused={isFocused}
      height={height}
      leading={
        <Text aria-hidden rung={prefix} color="textSecondary">
          $
        </Text>
      }
      style={{ gap: Space.xs, paddingHorizontal: Space.md, borderRadius: radius }}
    >
      <AmountInput
        {...focusProps}
        value={value}
        onChangeDigits={onChange}
        onSubmitEditing={onSubmit}
        placeholder={placeholder}
        containerStyle={SINGLE_LINE_INPUT_FRAME}
        style={[FIELD_INPUT_RESET, text, { color: theme.text }]}
      />
    </FieldFrame>
  );
}
