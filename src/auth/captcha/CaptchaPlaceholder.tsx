import { View } from 'react-native';

import { Loader } from '@/ui/controls/Loader';
import { useTheme } from '@/ui/theme';
import { Layout, Radius } from '@/ui/tokens';

/** Lies under the challenge, and shows until that has drawn itself. */
export function CaptchaPlaceholder() {
  const theme = useTheme();
  return (
    <View
      testID="captcha-loading"
      style={[
        Layout.fillCentered,
        { borderRadius: Radius.md, backgroundColor: theme.backgroundElement },
      ]}
    >
      <Loader size={20} color={theme.textSecondary} />
    </View>
  );
}
