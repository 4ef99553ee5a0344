import { Children, Fragment, type ReactNode } from 'react';
import { View } from 'react-native';

import { Divider } from '@/ui/controls/Divider';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useHover, useIsLargeText } from '@/ui/device';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space, UpperCaption } from '@/ui/tokens';

import { IconDisc } from '../../IconDisc';

const DISC_SIZE = 34;

const VALUE_BESIDE = { maxWidth: '40%', flexShrink: 1, textAlign: 'right' } as const;

const ROW = {
  ...Layout.row2,
  gap: Space.md,
  minHeight: 72,
  paddingHorizontal: Space.lg,
  paddingVertical: Space.md,
  outlineOffset: -2,
};

const ProfileEditDivider = () => <Divider inset={Space.lg + DISC_SIZE + Space.md} />;

export function ProfileEditSection({ title, children }: { title: string; children: ReactNode }) {
  const theme = useTheme();
  return (
    <View style={{ gap: Space.sm }}>
      <Text
        accessibilityRole="header"
        color="textSecondary"
        style={[UpperCaption, { paddingHorizontal: Space.hair }]}
      >
        {title}
      </Text>
      <View
        style={{
          overflow: 'hidden',
          borderWidth: 1,
          borderRadius: Radius.lg,
          borderColor: theme.border,
          backgroundColor: theme.surface,
        }}
      >
        {Children.map(children, (row, index) => (
          <Fragment>
            {index > 0 && <ProfileEditDivider />}
            {row}
          </Fragment>
        ))}
      </View>
    </View>
  );
}

type ProfileEditRowProps = {
  icon: IconName;
  label: string;
  description?: string;
  value?: string;
  trailing?: ReactNode;
  /** Without it the row only informs. */
  onPress?: () => void;
  testID?: string;
};

export function ProfileEditRow({
  icon,
  label,
  description,
  value,
  trailing,
  onPress,
  testID,
}: ProfileEditRowProps) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  const isValueBelow = useIsLargeText();

  const valueText = !!value && (
    <Text
      rung="bodySmall"
      weight="semibold"
      color="textSecondary"
      numberOfLines={2}
      style={!isValueBelow && VALUE_BESIDE}
    >
      {value}
    </Text>
  );

  const content = (
    <>
      <IconDisc icon={icon} size={DISC_SIZE} />
      <View style={Layout.textColumnLoose}>
        <Text rung="bodyStrong">{label}</Text>
        {isValueBelow && valueText}
        {!!description && (
          <Text role="alert" rung="label" weight="medium" color="textSecondary" leading={1.3}>
            {description}
          </Text>
        )}
      </View>
      {trailing}
      {!isValueBelow && valueText}
    </>
  );

  if (!onPress) return <View style={ROW}>{content}</View>;
  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityLabel={value ? `${label}: ${value}` : label}
      accessibilityHint={description}
      testID={testID}
      onPress={onPress}
      style={({ pressed }) => [ROW, (isHovered || pressed) && { backgroundColor: theme.tintSoft }]}
    >
      {content}
      <Icon name="chevron-forward" size="sm" color={theme.textSecondary} />
    </PlainPressable>
  );
}
