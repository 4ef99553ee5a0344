import type { ReactNode } from 'react';
import { View, type PressableProps } from 'react-native';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useHover } from '@/ui/device';
import { useTheme } from '@/ui/theme';
import {
  Control,
  IconSize,
  Layout,
  PressedOpacity,
  Radius,
  Space,
  UpperCaption,
} from '@/ui/tokens';

const HELD_BACK_OPACITY = 0.55;

/** Rows reach out of the sheet's margin by what they pad: their texts line up with its title. */
export const ROW_BLEED = { marginHorizontal: -Space.sm } as const;

/** A busy row is completing its own choice; one that is held back waits for another's. */
type RowStatus = 'idle' | 'busy' | 'heldBack';

type PickerRowProps = Pick<PressableProps, 'accessibilityLabel' | 'accessibilityHint'> & {
  title: string;
  subtitle?: string;
  leading?: ReactNode;
  trailing?: ReactNode;
  isStrong?: boolean;
  isSelected?: boolean;
  status?: RowStatus;
  onPress: () => void;
};

/** A choice in the pickers of cities and places. */
export function PickerRow({
  title,
  subtitle,
  leading,
  trailing,
  isStrong = false,
  isSelected = false,
  status = 'idle',
  ...pressable
}: PickerRowProps) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  const weight = isStrong ? 'semibold' : undefined;
  return (
    <PlainPressable
      {...pressable}
      {...hoverProps}
      accessibilityRole="button"
      aria-selected={isSelected || undefined}
      aria-busy={status === 'busy'}
      disabled={status !== 'idle'}
      style={({ pressed }) => [
        {
          ...Layout.row2,
          gap: Space.md,
          minHeight: Control.md,
          padding: Space.sm,
          borderRadius: Radius.sm,
          // Keeps the browser's focus ring inside the list, which clips it.
          outlineOffset: -2,
        },
        (pressed || (isHovered && status === 'idle')) && {
          backgroundColor: theme.backgroundElement,
        },
        isSelected && { backgroundColor: theme.tintSoft },
        pressed && { opacity: PressedOpacity.control },
        status === 'heldBack' && { opacity: HELD_BACK_OPACITY },
      ]}
    >
      {leading}
      <View style={Layout.textColumn}>
        <Text weight={isSelected ? 'bold' : weight} color={isSelected ? 'onTintSoft' : 'text'}>
          {title}
        </Text>
        {!!subtitle && (
          <Text rung="label" weight="plain" color="textSecondary">
            {subtitle}
          </Text>
        )}
      </View>
      {trailing}
    </PlainPressable>
  );
}

type ActionRowProps = Pick<PickerRowProps, 'title' | 'status' | 'onPress'> & { icon: IconName };

/** A way to choose that is no entry of the list, such as the device's position. */
export function ActionRow({ icon, ...row }: ActionRowProps) {
  const theme = useTheme();
  const leading =
    row.status === 'busy' ? <Loader size={IconSize.md} /> : <Icon name={icon} color={theme.tint} />;
  return <PickerRow {...row} isStrong leading={leading} />;
}

export function HeadingRow({ title }: { title: string }) {
  return (
    <Text
      accessibilityRole="header"
      rung="captionStrong"
      color="textSecondary"
      style={{
        ...UpperCaption,
        paddingTop: Space.md,
        paddingBottom: Space.xs,
        paddingHorizontal: Space.sm,
      }}
    >
      {title}
    </Text>
  );
}

export function NoRows({ text }: { text: string }) {
  return (
    <Text role="status" color="textSecondary" style={{ padding: Space.xl, textAlign: 'center' }}>
      {text}
    </Text>
  );
}
