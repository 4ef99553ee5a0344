import { View } from 'react-native';

import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

type TurnstileErrorProps = { code?: string; onRetry?: () => void };

export function TurnstileError({ code, onRetry }: TurnstileErrorProps) {
  const { translate } = useTranslate();
  const reason = code ? ` ${translate('auth.turnstileErrorCode', { code })}` : '';
  return (
    <View style={{ alignItems: 'center', gap: Space.xs, paddingTop: Space.xs }}>
      <Text
        accessibilityLiveRegion="polite"
        rung="label"
        color="danger"
        style={{ lineHeight: 18, textAlign: 'center' }}
      >
        {translate('auth.turnstileUnavailable') + reason}
      </Text>
      {onRetry && (
        <Pressable accessibilityRole="button" hitSlop={8} onPress={onRetry}>
          <Text rung="labelStrong" color="accentOnChrome">
            {translate('auth.turnstileRetry')}
          </Text>
        </Pressable>
      )}
    </View>
  );
}
