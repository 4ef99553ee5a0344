import { Text, View } from 'react-native';

import { useTheme } from '../theme';
import { Fonts, Space, TypeWeight } from '../tokens';
import { TextLink } from './TextLink';

type SectionHeaderProps = {
  title: string;
  size?: number;
  actionLabel?: string;
  onActionPress?: () => void;
};

export function SectionHeader({
  title,
  size = 22,
  actionLabel,
  onActionPress,
}: SectionHeaderProps) {
  const theme = useTheme();
  return (
    <View
      style={{
        flexDirection: 'row',
        flexWrap: 'wrap',
        alignItems: 'center',
        justifyContent: 'space-between',
        gap: Space.sm,
      }}
    >
      <Text
        style={{
          flexGrow: 1,
          flexShrink: 1,
          flexBasis: 180,
          fontFamily: Fonts.serif,
          fontSize: size,
          fontWeight: TypeWeight.bold,
          color: theme.text,
        }}
      >
        {title}
      </Text>
      {actionLabel && onActionPress ? (
        <TextLink label={actionLabel} onPress={onActionPress} />
      ) : null}
    </View>
  );
}
