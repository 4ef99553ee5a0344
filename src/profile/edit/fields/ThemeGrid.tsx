import { View } from 'react-native';

import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

import { PROFILE_BACKGROUND_THEMES, type ProfileBackgroundTheme } from '../../background-themes';
import { ProfileCover } from '../../ProfileCover';

type TileProps = { id: ProfileBackgroundTheme; isSelected: boolean; onPress: () => void };

function Tile({ id, isSelected, onPress }: TileProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const label = translate(`profile.edit.backgroundThemes.${id}`);
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={label}
      aria-checked={isSelected}
      onPress={onPress}
      style={{
        width: '48%',
        minWidth: 126,
        flexGrow: 1,
        overflow: 'hidden',
        borderWidth: 2,
        borderRadius: Radius.md,
        borderColor: isSelected ? theme.tint : theme.border,
        backgroundColor: theme.surface,
      }}
    >
      <ProfileCover theme={id} height={64} />
      <Text rung="captionStrong" style={{ padding: Space.sm }}>
        {label}
      </Text>
      {isSelected && (
        <View
          style={{
            position: 'absolute',
            top: Space.sm,
            right: Space.sm,
            width: 24,
            height: 24,
            alignItems: 'center',
            justifyContent: 'center',
            borderRadius: Radius.pill,
            backgroundColor: theme.tintSolid,
          }}
        >
          <Icon name="checkmark" size="xs" color={theme.onTint} />
        </View>
      )}
    </Pressable>
  );
}

type ThemeGridProps = {
  value: ProfileBackgroundTheme;
  onChange: (theme: ProfileBackgroundTheme) => void;
};

export function ThemeGrid({ value, onChange }: ThemeGridProps) {
  return (
    <View accessibilityRole="radiogroup" style={Layout.wrap2}>
      {PROFILE_BACKGROUND_THEMES.map((id) => (
        <Tile key={id} id={id} isSelected={id === value} onPress={() => onChange(id)} />
      ))}
    </View>
  );
}
