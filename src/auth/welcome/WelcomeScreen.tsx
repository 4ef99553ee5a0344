import { useRouter } from 'expo-router';
import { ScrollView } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Reveal } from '@/ui/controls/Reveal';
import { Text } from '@/ui/controls/Text';
import { useBottomSafeInset } from '@/ui/device';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';
import { useScreenTitle } from '@/ui/navigation';
import { DISPLAY_LEADING, Layout, Space } from '@/ui/tokens';

import { useMessageLine } from '../form/useMessageLine';
import { SocialSignInButtons } from '../social/SocialSignInButtons';
import { WelcomeHero } from './WelcomeHero';

// Less room at the sides than usual, so that both titles keep to one line on a narrow phone.
const HALF = { flex: 1, paddingHorizontal: Space.md };

export function WelcomeScreen() {
  const router = useRouter();
  const { translate } = useTranslate();
  useScreenTitle(translate('auth.loginToContinue'));
  const paddingBottom = useBottomSafeInset();
  const { message, fail } = useMessageLine();
  // The number stays on one line with what it counts.
  const tagline = translate('auth.welcomeTagline').replace(/(\d) /, '$1\u00a0');

  return (
    <ScrollView
      alwaysBounceVertical={false}
      contentContainerStyle={[
        Layout.formPageGrow,
        { justifyContent: 'center', gap: Space.xl, paddingBottom },
      ]}
    >
      <Reveal index={0} style={{ gap: Space.xl }}>
        <WelcomeHero />
        <Text
          accessibilityRole="header"
          rung="display"
          serif
          leading={DISPLAY_LEADING}
          style={{ textAlign: 'center' }}
        >
          {tagline}
        </Text>
      </Reveal>
      <Reveal index={1} style={{ flexDirection: 'row', gap: Space.md }}>
        <Button
          title={translate('auth.login')}
          onPress={() => router.push('/(auth)/login')}
          style={HALF}
        />
        <Button
          variant="secondary"
          title={translate('auth.signup')}
          onPress={() => router.push('/(auth)/signup')}
          style={HALF}
        />
      </Reveal>
      <Reveal index={2} style={{ gap: Space.lg }}>
        <SocialSignInButtons onError={fail} />
        <ServerError message={message} />
      </Reveal>
    </ScrollView>
  );
}
