import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useFocus } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Radius, Space } from '@/ui/tokens';

const OUT_OF_SIGHT = { width: 1, height: 1, overflow: 'hidden' } as const;

/** The swipe's twin for keys and screen readers: it shows on its row only while it has the focus. */
export function RemoveByKeys({ title, onPress }: { title: string | null; onPress: () => void }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { isFocused, focusProps } = useFocus();
  return (
    <PlainPressable
      {...focusProps}
      accessibilityRole="button"
      accessibilityLabel={`${translate('favorites.remove')}: ${title}`}
      onPress={onPress}
      style={[
        { position: 'absolute', right: Space.sm, bottom: Space.sm },
        isFocused
          ? {
              paddingHorizontal: Space.md,
              paddingVertical: Space.sm,
              borderRadius: Radius.pill,
              backgroundColor: theme.danger,
            }
          : OUT_OF_SIGHT,
      ]}
    >
      {isFocused && (
        <Text rung="labelStrong" color="onTint">
          {translate('favorites.removeShort')}
        </Text>
      )}
    </PlainPressable>
  );
}
