import { View } from 'react-native';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

import { AdviceRow } from './AdviceRow';

type TipsCardProps = {
  title: string;
  tips: string[];
  icon?: IconName;
  onDismiss?: () => void;
  dismissLabel?: string;
};

export function TipsCard({
  title,
  tips,
  icon = 'checkmark-circle-outline',
  onDismiss,
  dismissLabel,
}: TipsCardProps) {
  const theme = useTheme();
  return (
    <View
      style={{
        gap: Space.sm,
        padding: Space.lg,
        borderWidth: 1,
        borderRadius: Radius.md,
        borderColor: theme.tipsBorder,
        backgroundColor: theme.tipsBackground,
      }}
    >
      <View style={Layout.row2}>
        <Text serif rung="bodyLarge" color="tipsText" style={{ flex: 1 }}>
          {title}
        </Text>
        {onDismiss && dismissLabel ? (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={dismissLabel}
            hitSlop={10}
            onPress={onDismiss}
          >
            <Icon name="close" color={theme.textSecondary} />
          </Pressable>
        ) : null}
      </View>
      {tips.map((tip) => (
        <AdviceRow key={tip} icon={icon} leading={1.4}>
          {tip}
        </AdviceRow>
      ))}
    </View>
  );
}
