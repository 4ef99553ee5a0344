import { Text, View, type ColorValue } from 'react-native';

import { Photo } from '@/data/media/Photo';

import { oneElement } from '../one-element';
import { useTheme } from '../theme';
import { Fonts, TypeWeight, type ColorKey, type IconSize } from '../tokens';
import { Icon } from './Icon';

const PLACEHOLDER_COLORS = [
  { fill: 'sage', ink: 'onSage' },
  { fill: 'gold', ink: 'onGold' },
  { fill: 'tintSoft', ink: 'onTintSoft' },
  { fill: 'backgroundSelected', ink: 'text' },
] as const satisfies { fill: ColorKey; ink: ColorKey }[];

/** The first characters of the first two words. */
export function initials(name?: string | null) {
  const words = (name ?? '').trim().split(/\s+/).slice(0, 2);
  return words
    .map((word) => [...word][0] ?? '')
    .join('')
    .toUpperCase();
}

/** The same name always gets the same colours. */
export function placeholderColors(name?: string | null) {
  let sum = 0;
  for (const character of name ?? '') sum += character.charCodeAt(0);
  return PLACEHOLDER_COLORS[sum % PLACEHOLDER_COLORS.length]!;
}

export function personGlyphSize(diameter: number): keyof typeof IconSize {
  if (diameter >= 64) return 'xl';
  if (diameter >= 48) return 'lg';
  return diameter >= 28 ? 'sm' : 'xs';
}

export function onlineDotMetrics(diameter: number) {
  return { size: Math.min(12, Math.max(8, Math.round(diameter * 0.2))) + 4, borderWidth: 2 };
}

type AvatarProps = {
  /** The path of the person's picture in storage. */
  avatarUrl?: string | null;
  size: number;
  name?: string | null;
  serif?: boolean;
  online?: boolean;
  onlineAccessibilityLabel?: string;
  /** The colour of what lies behind the avatar, which cuts the online dot out of the picture. */
  badgeBorderColor?: ColorValue;
};

/** A person as a circle: their picture, else their initials, else a glyph. */
export function Avatar({
  avatarUrl,
  size,
  name,
  serif = false,
  online = false,
  onlineAccessibilityLabel,
  badgeBorderColor,
}: AvatarProps) {
  const theme = useTheme();
  const circle = { width: size, height: size, borderRadius: size / 2 };
  const placeholder = <Placeholder name={name} size={size} serif={serif} />;
  const picture = avatarUrl ? (
    <Photo
      path={avatarUrl}
      displayWidth={size}
      style={circle}
      recyclingKey={avatarUrl}
      fallback={placeholder}
    />
  ) : (
    placeholder
  );
  const dot = onlineDotMetrics(size);

  // The same views whether online or not, also for the phone, which would merge a plain one away: a
  // picture that moves to another view is drawn anew.
  return (
    <View
      {...oneElement(online ? onlineAccessibilityLabel : undefined)}
      collapsable={false}
      style={{ width: size, height: size }}
    >
      {picture}
      {online && (
        <View
          style={{
            position: 'absolute',
            right: -1,
            bottom: -1,
            width: dot.size,
            height: dot.size,
            borderRadius: dot.size / 2,
            borderWidth: dot.borderWidth,
            borderColor: badgeBorderColor ?? theme.surface,
            backgroundColor: theme.sage,
          }}
        />
      )}
    </View>
  );
}

function Placeholder({ name, size, serif }: Pick<AvatarProps, 'name' | 'size' | 'serif'>) {
  const theme = useTheme();
  const { fill, ink } = placeholderColors(name);
  const letters = initials(name);

  return (
    <View
      style={{
        width: size,
        height: size,
        borderRadius: size / 2,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: theme[fill],
      }}
    >
      {letters ? (
        <Text
          adjustsFontSizeToFit
          numberOfLines={1}
          style={{
            color: theme[ink],
            fontSize: size * 0.36,
            fontWeight: TypeWeight.heavy,
            fontFamily: serif ? Fonts.serif : undefined,
          }}
        >
          {letters}
        </Text>
      ) : (
        <Icon name="person" size={personGlyphSize(size)} color={theme[ink]} />
      )}
    </View>
  );
}
