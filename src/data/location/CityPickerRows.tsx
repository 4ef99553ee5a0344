import { Pressable, View } from 'react-native';

import { Icon } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { IconSize, Layout, Radius, Space } from '@/ui/tokens';

import { formatCityLabel, type City } from './cities';

const ROW = {
  ...Layout.row2,
  paddingVertical: Space.md,
  paddingHorizontal: Space.sm,
  borderRadius: Radius.sm,
} as const;
export const DISABLED_OPACITY = 0.55;

export function HeadingRow({ title }: { title: string }) {
  return (
    <Text
      accessibilityRole="header"
      rung="captionStrong"
      color="textSecondary"
      style={{
        textTransform: 'uppercase',
        letterSpacing: 0.8,
        paddingTop: Space.lg,
        paddingBottom: Space.xs,
        paddingHorizontal: Space.sm,
      }}
    >
      {title}
    </Text>
  );
}

type StateRowProps = { name: string; cityCount: number; disabled: boolean; onPress: () => void };

export function StateRow({ name, cityCount, disabled, onPress }: StateRowProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const countText = translate('location.stateCityCount', { count: cityCount });
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={name}
      accessibilityHint={countText}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        ROW,
        pressed && { backgroundColor: theme.backgroundElement },
        disabled && { opacity: DISABLED_OPACITY },
      ]}
    >
      <View style={Layout.textColumn}>
        <Text>{name}</Text>
        <Text rung="label" weight="plain" color="textSecondary">
          {countText}
        </Text>
      </View>
      <Icon name="chevron-forward" size="sm" color={theme.textSecondary} />
    </Pressable>
  );
}

type CityRowProps = {
  city: City;
  showsState: boolean;
  isSelected: boolean;
  /** While one city's choice is being completed, the others can't be chosen. */
  status: 'idle' | 'selecting' | 'disabled';
  onPress: () => void;
};

export function CityRow({ city, showsState, isSelected, status, onPress }: CityRowProps) {
  const theme = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={formatCityLabel(city) ?? undefined}
      accessibilityState={{ selected: isSelected, busy: status === 'selecting' }}
      disabled={status !== 'idle'}
      onPress={onPress}
      style={({ pressed }) => [
        ROW,
        pressed && { backgroundColor: theme.backgroundElement },
        isSelected && { backgroundColor: theme.tintSoft },
        status === 'disabled' && { opacity: DISABLED_OPACITY },
      ]}
    >
      <View style={Layout.textColumn}>
        <Text weight={isSelected ? 'bold' : undefined} color={isSelected ? 'onTintSoft' : 'text'}>
          {city.name}
        </Text>
        {showsState && (
          <Text rung="label" weight="plain" color="textSecondary">
            {city.state_name}
          </Text>
        )}
      </View>
      {status === 'selecting' && <Loader size={IconSize.md} />}
      {status !== 'selecting' && isSelected && (
        <Icon name="checkmark-circle" color={theme.onTintSoft} />
      )}
    </Pressable>
  );
}
