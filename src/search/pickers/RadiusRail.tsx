import { SEARCH_RADIUS_OPTIONS_KM, type SearchArea } from '@/data/location/search-area';
import { Pressable } from '@/ui/controls/Pressable';
import { Rail } from '@/ui/controls/Rail';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Control, Radius, Space } from '@/ui/tokens';

type RadiusRailProps = { area: SearchArea; onChoose: (area: SearchArea) => void };

export function RadiusRail({ area, onChoose }: RadiusRailProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <Rail
      style={{ flexGrow: 0, flexShrink: 0 }}
      contentContainerStyle={{ gap: Space.sm, paddingHorizontal: Space.lg }}
    >
      {SEARCH_RADIUS_OPTIONS_KM.map((radiusKm) => {
        const selected = area.mode === 'radius' && area.radiusKm === radiusKm;
        return (
          <Pressable
            key={radiusKm}
            accessibilityRole="button"
            accessibilityState={{ selected }}
            aria-pressed={selected}
            onPress={() => onChoose({ mode: 'radius', radiusKm })}
            style={{
              alignItems: 'center',
              justifyContent: 'center',
              minWidth: 80,
              minHeight: Control.md,
              paddingHorizontal: Space.md,
              outlineOffset: -2,
              borderWidth: 1,
              borderRadius: Radius.pill,
              borderColor: selected ? theme.tint : theme.backgroundElement,
              backgroundColor: selected ? theme.tintSoft : theme.backgroundElement,
            }}
          >
            <Text rung="bodySmallStrong" color={selected ? 'onTintSoft' : 'text'} scale="chrome">
              {translate('location.kmRadius', { km: radiusKm })}
            </Text>
          </Pressable>
        );
      })}
    </Rail>
  );
}
