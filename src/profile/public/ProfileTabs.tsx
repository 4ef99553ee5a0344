import { useEffect, useRef } from 'react';
import { View } from 'react-native';

import { formatCount } from '@/data/format';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { solid } from '@/ui/solid';
import { Skeleton } from '@/ui/states/Skeleton';
import { useTheme } from '@/ui/theme';
import { Control, Radius, rung, Space } from '@/ui/tokens';

const TABS = [
  { value: 'listings', icon: 'grid-outline', selectedIcon: 'grid', boneWidth: 42 },
  { value: 'reviews', icon: 'star-outline', selectedIcon: 'star', boneWidth: 38 },
  { value: 'activity', icon: 'pulse-outline', selectedIcon: 'pulse', boneWidth: 46 },
] as const;

export type ProfileTab = (typeof TABS)[number]['value'];

const ROW = { flexDirection: 'row', maxWidth: 320 } as const;
const TAB = {
  flex: 1,
  minHeight: Control.md,
  alignItems: 'center',
  justifyContent: 'center',
  paddingVertical: Space.sm,
} as const;
const TAB_CONTENT = { alignItems: 'center', gap: Space.hair } as const;

type TabProps = {
  tab: (typeof TABS)[number];
  count?: number;
  isSelected: boolean;
  takesFocus: boolean;
  onPress: () => void;
};

function Tab({ tab, count, isSelected, takesFocus, onPress }: TabProps) {
  const theme = useTheme();
  const { translate, language } = useTranslate();
  const ref = useRef<View>(null);
  const label = translate(`profile.tabs.${tab.value}`);
  const countText = count === undefined ? undefined : formatCount(count, language);
  const color = isSelected ? 'accentOnChrome' : 'textSecondary';

  useEffect(() => {
    if (takesFocus && process.env.EXPO_OS === 'web') ref.current?.focus();
  }, [takesFocus]);

  return (
    <Pressable
      ref={ref}
      accessibilityRole="tab"
      accessibilityLabel={countText ? `${label} ${countText}` : label}
      aria-selected={isSelected}
      onPress={onPress}
      style={TAB}
    >
      <View style={TAB_CONTENT}>
        <View style={{ flexDirection: 'row' }}>
          <Icon name={isSelected ? tab.selectedIcon : tab.icon} color={theme[color]} />
          {countText && (
            <Text
              color={color}
              scale="chrome"
              style={[rung('micro', 'bold'), { position: 'absolute', top: -4, left: 23 }]}
            >
              {countText}
            </Text>
          )}
        </View>
        <Text rung="label" weight={isSelected ? 'bold' : 'medium'} color={color} scale="chrome">
          {label}
        </Text>
      </View>
      {isSelected && (
        <View
          style={{
            position: 'absolute',
            bottom: 0,
            width: 28,
            height: 2,
            borderRadius: Radius.pill,
            ...solid(theme.tint),
          }}
        />
      )}
    </Pressable>
  );
}

type ProfileTabsProps = {
  value: ProfileTab;
  counts: Partial<Record<ProfileTab, number>>;
  onChange: (tab: ProfileTab) => void;
  /** Each tab's list draws this row anew, and the keyboard's place would be lost with the old one. */
  takesFocus: boolean;
};

export function ProfileTabs({ value, counts, onChange, takesFocus }: ProfileTabsProps) {
  return (
    <View accessibilityRole="tablist" style={ROW}>
      {TABS.map((tab) => (
        <Tab
          key={tab.value}
          tab={tab}
          count={counts[tab.value]}
          isSelected={tab.value === value}
          takesFocus={takesFocus && tab.value === value}
          onPress={() => onChange(tab.value)}
        />
      ))}
    </View>
  );
}

export function ProfileTabsSkeleton() {
  return (
    <View style={ROW}>
      {TABS.map(({ value, boneWidth }) => (
        <View key={value} style={[TAB, { gap: Space.sm }]}>
          <Skeleton width={20} height={20} radius="pill" />
          <Skeleton width={boneWidth} height={11} radius="pill" />
        </View>
      ))}
    </View>
  );
}
