import { useState, type ReactNode } from 'react';
import { View } from 'react-native';

import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useHover } from '@/ui/device';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

const TAG_HEIGHT = 33;
const BONE_WIDTHS = [86, 62, 104, 74, 92, 68];
const TAGS = { ...Layout.wrap2, rowGap: Space.md };

function TermTag({ label, onPress }: { label: string; onPress: () => void }) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  const [isPressed, setIsPressed] = useState(false);
  return (
    <Pressable
      {...hoverProps}
      accessibilityRole="button"
      hitSlop={{ top: 6, bottom: 6 }}
      onPress={onPress}
      onPressIn={() => setIsPressed(true)}
      onPressOut={() => setIsPressed(false)}
      style={{
        justifyContent: 'center',
        maxWidth: '100%',
        minHeight: TAG_HEIGHT,
        paddingHorizontal: Space.md,
        borderRadius: Radius.pill,
        backgroundColor:
          isHovered || isPressed ? theme.backgroundSelected : theme.backgroundElement,
      }}
    >
      <Text rung="bodySmall" weight="semibold" numberOfLines={1}>
        {label}
      </Text>
    </Pressable>
  );
}

type TermSectionProps = {
  title: string;
  action?: ReactNode;
  /** Nothing while they load. */
  terms?: readonly string[];
  onPick: (term: string) => void;
};

export function TermSection({ title, action, terms, onPick }: TermSectionProps) {
  if (terms?.length === 0) return null;
  return (
    <View style={{ gap: Space.md }}>
      <View style={[Layout.rowBetween, { gap: Space.lg }]}>
        <Text accessibilityRole="header" rung="headline" serif style={{ flexShrink: 1 }}>
          {title}
        </Text>
        {action}
      </View>
      {terms ? (
        <View style={TAGS}>
          {terms.map((term, index) => (
            <TermTag key={`${index}:${term}`} label={term} onPress={() => onPick(term)} />
          ))}
        </View>
      ) : (
        <SkeletonGroup style={TAGS}>
          {BONE_WIDTHS.map((width) => (
            <Skeleton key={width} width={width} height={TAG_HEIGHT} radius="pill" />
          ))}
        </SkeletonGroup>
      )}
    </View>
  );
}
