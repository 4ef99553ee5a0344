import type { ReactNode } from 'react';
import { View } from 'react-native';

import { firstBySortOrder, profileName, type ProfileRef } from '@/data/format';
import { Avatar } from '@/ui/controls/Avatar';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useHover, useIsLargeText } from '@/ui/device';
import type { Translate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Space, type ColorKey } from '@/ui/tokens';

import type { TradeRole } from '../handoffs/transaction-state';
import type { HandoffEntry, SaleEntry } from './transactions';

const MARK_WIDTH = 20;

export const COUNTERPART = { buyer: 'seller', seller: 'buyer' } as const satisfies Record<
  TradeRole,
  TradeRole
>;

/** What was traded for how much, as the row card takes it. */
export const tradedItem = ({ listing, offer }: HandoffEntry | SaleEntry, translate: Translate) => ({
  title: listing?.title ?? translate('transactions.unavailableListing'),
  priceMxn: offer?.amount_mxn,
  originalPriceMxn: listing?.price_mxn,
  photoPath: firstBySortOrder(listing?.listing_photos)?.storage_path,
});

export function PersonLine({ person, date }: { person: ProfileRef | null; date?: string }) {
  const name = profileName(person);
  const isDateBelow = useIsLargeText();
  return (
    <View style={[Layout.row1, isDateBelow && { flexWrap: 'wrap' }]}>
      <Avatar size={MARK_WIDTH} name={name} avatarUrl={person?.avatar_url} />
      <Text
        rung="caption"
        color="textSecondary"
        numberOfLines={1}
        style={{ flexShrink: 1, marginLeft: Space.hair }}
      >
        {name}
      </Text>
      {date && (
        <Text rung="caption" weight="plain" color="textSecondary" style={{ flexShrink: 0 }}>
          · {date}
        </Text>
      )}
    </View>
  );
}

type StatusLineProps = {
  icon: IconName;
  color: ColorKey;
  iconColor?: ColorKey;
  lines?: number;
  children: string;
};

export function StatusLine({ icon, color, iconColor = color, lines, children }: StatusLineProps) {
  const theme = useTheme();
  return (
    <View style={Layout.row1}>
      <View style={{ width: MARK_WIDTH, alignItems: 'center' }}>
        <Icon name={icon} size="sm" color={theme[iconColor]} />
      </View>
      <Text
        rung="caption"
        color={color}
        numberOfLines={lines}
        style={{ flexShrink: 1, marginLeft: Space.hair }}
      >
        {children}
      </Text>
    </View>
  );
}

type ActionCellProps = {
  /** Without one, the cell only widens the reach of the card's own button. */
  accessibilityLabel?: string;
  disabled?: boolean;
  /** Of the row's width, against the other cell's 1. */
  share?: number;
  onPress: () => void;
  children: ReactNode;
};

export function ActionCell({
  accessibilityLabel,
  disabled = false,
  share = 1,
  onPress,
  children,
}: ActionCellProps) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  return (
    <PlainPressable
      {...hoverProps}
      {...(accessibilityLabel
        ? { accessibilityRole: 'button', accessibilityLabel }
        : { accessible: false, tabIndex: -1 })}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        Layout.row2,
        {
          flex: share,
          justifyContent: 'center',
          minHeight: Control.md,
          paddingHorizontal: Space.sm,
          outlineOffset: -2,
        },
        !disabled && (pressed || isHovered) && { backgroundColor: theme.backgroundElement },
      ]}
    >
      {children}
    </PlainPressable>
  );
}

type ActionLabelProps = { icon?: IconName; color: ColorKey; children: string };

export function ActionLabel({ icon, color, children }: ActionLabelProps) {
  const theme = useTheme();
  return (
    <>
      {icon && <Icon name={icon} size="sm" color={theme[color]} />}
      <Text
        rung="labelStrong"
        color={color}
        scale="chrome"
        style={{ flexShrink: 1, textAlign: 'center' }}
      >
        {children}
      </Text>
    </>
  );
}
