import { useState } from 'react';

import { Icon } from '@/ui/controls/Icon';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useHover } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Radius, Space } from '@/ui/tokens';

import { useActiveLocation } from './active-location';
import { shortCityName } from './cities';

const MAX_WIDTH = 280;

const loadSheet = () => import('./LocationSheet');

/** Shows where the person browses from, and changes it. */
export function LocationButton({ variant = 'pill' }: { variant?: 'pill' | 'inline' }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { location } = useActiveLocation();
  const [isOpen, setIsOpen] = useState(false);
  const sheet = useModuleOnDemand(isOpen, loadSheet, () => setIsOpen(false));
  const { isHovered, hoverProps } = useHover();
  const isPill = variant === 'pill';
  const place = location.label ? shortCityName(location.label) : translate('location.anywhere');

  return (
    <>
      <PlainPressable
        accessibilityRole="button"
        accessibilityLabel={`${translate('location.choose')}: ${place}`}
        hitSlop={isPill ? Space.xs : Space.md}
        {...hoverProps}
        onPress={() => setIsOpen(true)}
        style={({ pressed }) => [
          { ...Layout.row1, flexShrink: 1, maxWidth: MAX_WIDTH, opacity: pressed ? 0.7 : 1 },
          isPill && {
            minHeight: Control.sm,
            paddingHorizontal: Space.md,
            borderWidth: 1,
            borderRadius: Radius.pill,
            borderColor: isHovered ? theme.borderHover : theme.border,
            backgroundColor: theme.surface,
          },
        ]}
      >
        <Text rung="labelStrong" scale="chrome" numberOfLines={1} style={{ flexShrink: 1 }}>
          {place}
        </Text>
        {isPill && <Icon name="chevron-down" size="sm" color={theme.textSecondary} />}
      </PlainPressable>
      {sheet && <sheet.LocationSheet visible={isOpen} onClose={() => setIsOpen(false)} />}
    </>
  );
}
