import { useRouter } from 'expo-router';
import { useState, type ReactNode } from 'react';
import { View, type GestureResponderEvent, type StyleProp, type ViewStyle } from 'react-native';

import { formatCount } from '@/data/format';
import { useUserId } from '@/data/session';
import { Icon } from '@/ui/controls/Icon';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useHover, useReduceMotion } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';
import { useTheme } from '@/ui/theme';
import { Control, IconKey, Radius, rung, Shadows, Space, type IconSize } from '@/ui/tokens';

import { optimisticFavoriteCount, useFavoriteState, useToggleFavorite } from './favorites';
import { HeartAnimation } from './HeartAnimation';

type Variant = 'pill' | 'inline';

const SHAPES: Record<Variant, ViewStyle> = {
  pill: {
    minWidth: IconKey.disc,
    height: IconKey.disc,
    paddingHorizontal: Space.md,
    borderWidth: 1,
    borderRadius: Radius.pill,
  },
  inline: { minWidth: 44, height: Control.sm, paddingHorizontal: 6, alignItems: 'flex-end' },
};

const CONTENTS = {
  pill: { gap: Space.xs, label: rung('label', 'bold'), hitSlop: 8 },
  inline: { gap: Space.hair, label: rung('label', 'plain'), hitSlop: 6 },
} as const;

const centred: ViewStyle = { alignItems: 'center', justifyContent: 'center' };

type PillContentProps = { variant: Variant; icon: ReactNode; label?: string; color: string };

function PillContent({ variant, icon, label, color }: PillContentProps) {
  const { gap, label: labelStyle } = CONTENTS[variant];
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap }}>
      {icon}
      {label !== undefined && (
        <Text scale="chrome" style={[labelStyle, { color }]}>
          {label}
        </Text>
      )}
    </View>
  );
}

function useCountLabel(count: number, variant: Variant, hideZeroCount: boolean) {
  const { translate, language } = useTranslate();
  if (hideZeroCount && count === 0) return undefined;
  return variant === 'inline'
    ? formatCount(count, language)
    : translate('favorites.count', { count });
}

type SharedProps = {
  iconSize?: keyof typeof IconSize;
  /** A bordered pill, or a bare heart with a small count. */
  variant?: Variant;
  hideZeroCount?: boolean;
  style?: StyleProp<ViewStyle>;
};

type FavoriteButtonProps = SharedProps & {
  listingId: string;
  favoriteCount: number;
  /** The state that was read together with the count. */
  initialIsFavorited?: boolean;
  /** The look over photos. */
  floating?: boolean;
};

type Press = { listingId: string; count: number; isFavoriting: boolean };

/** The heart that keeps a listing or lets it go. */
export function FavoriteButton({
  listingId,
  favoriteCount,
  initialIsFavorited,
  iconSize = 'md',
  variant = 'pill',
  floating = false,
  hideZeroCount = false,
  style,
}: FavoriteButtonProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const router = useRouter();
  const userId = useUserId();
  const isMotionReduced = useReduceMotion();
  const { isHovered, hoverProps } = useHover();
  const { data: isSelected = false } = useFavoriteState(listingId, initialIsFavorited);
  const toggle = useToggleFavorite(listingId);
  const [press, setPress] = useState<Press>();

  // A recycled card must not play the press again when its listing comes back.
  if (press && press.listingId !== listingId) setPress(undefined);

  const isHighlighted = isSelected || isHovered;
  const count = optimisticFavoriteCount(favoriteCount, initialIsFavorited, isSelected);
  const label = useCountLabel(count, variant, hideZeroCount);
  const restColor = variant === 'inline' ? theme.textSecondary : theme.text;
  const color = isHighlighted ? theme.tint : restColor;
  const action = translate(isSelected ? 'favorites.remove' : 'favorites.add');

  function handlePress(event: GestureResponderEvent) {
    event.stopPropagation();
    if (userId === null) return router.push('/(auth)/welcome');
    // Not disabled meanwhile: the tap would fall through to the card behind.
    if (toggle.isPending) return;
    setPress({ listingId, count: (press?.count ?? 0) + 1, isFavoriting: !isSelected });
    toggle
      .mutateAsync(!isSelected)
      .catch(() => showToast({ tone: 'error', title: translate('favorites.error') }));
  }

  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityLabel={`${action}. ${translate('favorites.countAccessible', { count })}`}
      accessibilityState={{ selected: isSelected, disabled: toggle.isPending }}
      aria-pressed={isSelected}
      hitSlop={CONTENTS[variant].hitSlop}
      onPress={handlePress}
      style={({ pressed }) => [
        centred,
        SHAPES[variant],
        variant === 'pill' && {
          backgroundColor: isHighlighted ? theme.tintSoft : theme.surface,
          borderColor: isHighlighted ? theme.tint : theme.border,
        },
        variant === 'pill' &&
          floating && {
            backgroundColor: theme.floatingControl,
            borderWidth: 0,
            ...Shadows.floating,
          },
        { opacity: pressed ? 0.75 : 1 },
        style,
      ]}
    >
      <PillContent
        variant={variant}
        label={label}
        color={color}
        icon={
          press && !isMotionReduced ? (
            <HeartAnimation
              key={press.count}
              isFavoriting={press.isFavoriting}
              isFavorited={isSelected}
              size={iconSize}
              color={color}
            />
          ) : (
            <Icon name={isSelected ? 'heart' : 'heart-outline'} size={iconSize} color={color} />
          )
        }
      />
    </PlainPressable>
  );
}

type FavoriteCountProps = SharedProps & { count: number; isFavorited?: boolean };

/** The same heart for those who can't press it, such as the seller. */
export function FavoriteCount({
  count,
  iconSize = 'md',
  isFavorited = false,
  variant = 'pill',
  hideZeroCount = false,
  style,
}: FavoriteCountProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const label = useCountLabel(count, variant, hideZeroCount);
  const restColor = variant === 'inline' ? theme.textSecondary : theme.text;

  return (
    <View
      accessible
      accessibilityLabel={translate('favorites.countAccessible', { count })}
      style={[
        centred,
        SHAPES[variant],
        variant === 'pill' && { backgroundColor: theme.surface, borderColor: theme.border },
        style,
      ]}
    >
      <PillContent
        variant={variant}
        label={label}
        color={isFavorited ? theme.tint : restColor}
        icon={
          <Icon
            name={isFavorited ? 'heart' : 'heart-outline'}
            size={iconSize}
            color={isFavorited || variant === 'pill' ? theme.tint : theme.textSecondary}
          />
        }
      />
    </View>
  );
}
