import { View } from 'react-native';

import { Loader } from '@/ui/controls/Loader';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Control, Layout, Space } from '@/ui/tokens';

const ACTION = { width: 92, minHeight: Control.md, justifyContent: 'center' } as const;

type ComposerHeaderProps = {
  count: number;
  maxImages: number;
  /** They are sent as soon as the last ones have loaded. */
  isWaiting: boolean;
  onCancel: () => void;
  onSend: () => void;
};

export function ComposerHeader({
  count,
  maxImages,
  isWaiting,
  onCancel,
  onSend,
}: ComposerHeaderProps) {
  const { translate } = useTranslate();
  return (
    <View style={[Layout.rowBetween, { height: 58, paddingHorizontal: Space.lg }]}>
      <Pressable accessibilityRole="button" onPress={onCancel} style={ACTION}>
        <Text weight="semibold" scale="chrome">
          {translate('common.cancel')}
        </Text>
      </Pressable>
      <View style={{ flex: 1, alignItems: 'center' }}>
        <Text accessibilityRole="header" rung="bodyLarge" scale="chrome" numberOfLines={1}>
          {translate('mediaEditor.chatTitle')}
        </Text>
        <Text rung="caption" color="textSecondary" scale="chrome">
          {`${count}/${maxImages}`}
        </Text>
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={translate('common.send')}
        aria-busy={isWaiting}
        disabled={count === 0 || isWaiting}
        onPress={onSend}
        style={[ACTION, { alignItems: 'flex-end' }]}
      >
        {isWaiting ? (
          <Loader size={20} />
        ) : (
          <Text rung="bodyStrong" color={count === 0 ? 'textSecondary' : 'tint'} scale="chrome">
            {translate('common.send')}
          </Text>
        )}
      </Pressable>
    </View>
  );
}
