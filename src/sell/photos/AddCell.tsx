import { Icon } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useHover } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { IconSize, Radius, Space } from '@/ui/tokens';

const VARIANTS = {
  hero: { icon: 'xl', text: 'listing.addPhotos', rung: 'bodyStrong' },
  slot: { icon: 'lg', text: 'listing.addPhotoShort', rung: 'caption' },
  mini: { icon: 'md', text: undefined, rung: undefined },
} as const;

type AddCellProps = {
  size: number;
  variant: keyof typeof VARIANTS;
  hasError: boolean;
  /** The next photo goes here; it may still come from the cloud when its picker has closed. */
  isPicking: boolean;
  onPress: () => void;
};

export function AddCell({ size, variant, hasError, isPicking, onPress }: AddCellProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { isHovered, hoverProps } = useHover();
  const { icon, text, rung } = VARIANTS[variant];
  const hoverAccent = isHovered ? 'tint' : undefined;
  const accent = hasError ? 'danger' : hoverAccent;
  const color = accent ?? 'textSecondary';

  return (
    <Pressable
      {...hoverProps}
      feedback="surface"
      accessibilityRole="button"
      accessibilityLabel={translate('listing.addPhotos')}
      onPress={onPress}
      style={{
        width: size,
        height: size,
        alignItems: 'center',
        justifyContent: 'center',
        gap: Space.xs,
        borderWidth: 1.5,
        borderStyle: 'dashed',
        borderRadius: Radius.md,
        borderColor: theme[accent ?? 'borderHover'],
        backgroundColor: theme.canvas,
      }}
    >
      {isPicking ? (
        <Loader size={IconSize[icon]} />
      ) : (
        <Icon name="images-outline" size={icon} color={theme[color]} />
      )}
      {text && (
        <Text rung={rung} color={color} scale="chrome">
          {translate(text)}
        </Text>
      )}
    </Pressable>
  );
}
