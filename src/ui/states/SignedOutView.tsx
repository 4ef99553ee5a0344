import { useRouter } from 'expo-router';
import { Text, View } from 'react-native';

import { Button } from '../controls/Button';
import type { IconName } from '../controls/Icon';
import { useTranslate } from '../i18n';
import { useTheme } from '../theme';
import { LayoutSpacing, Radius, rung, Shadows, Space } from '../tokens';
import { EmptyState, IconTile, StateTitle } from './EmptyState';

type SignedOutViewProps = {
  icon: IconName;
  /** A line under the title of the card. */
  hint?: string;
  variant?: 'plain' | 'card';
  showSignup?: boolean;
  paddingBottom?: number;
};

/** Asks a guest to log in, on screens that need to know who is there. */
export function SignedOutView({
  icon,
  hint,
  variant = 'plain',
  showSignup = false,
  paddingBottom = 0,
}: SignedOutViewProps) {
  const { translate } = useTranslate();
  const title = translate('auth.loginToContinue');

  return (
    <View
      style={{
        flex: 1,
        justifyContent: 'center',
        gap: Space.lg,
        padding: LayoutSpacing.pageGutter,
        paddingBottom: Space.xl + paddingBottom,
      }}
    >
      {variant === 'card' ? (
        <SignInCard icon={icon} title={title} hint={hint} showSignup={showSignup} />
      ) : (
        <>
          <EmptyState icon={icon} title={title} />
          <View style={{ width: '100%', maxWidth: 420, alignSelf: 'center' }}>
            <SignInButtons showSignup={showSignup} />
          </View>
        </>
      )}
    </View>
  );
}

type SignInCardProps = { icon: IconName; title: string; hint?: string; showSignup: boolean };

function SignInCard({ icon, title, hint, showSignup }: SignInCardProps) {
  const theme = useTheme();
  return (
    <View
      style={{
        width: '100%',
        maxWidth: 360,
        alignSelf: 'center',
        alignItems: 'center',
        gap: Space.sm,
        paddingHorizontal: Space.xl,
        paddingVertical: Space.xxl,
        borderWidth: 1,
        borderColor: theme.border,
        borderRadius: Radius.lg,
        backgroundColor: theme.surface,
        ...Shadows.card,
      }}
    >
      <IconTile icon={icon} size={64} />
      <StateTitle>{title}</StateTitle>
      {hint ? (
        <Text
          style={[
            rung('bodySmall', 'plain'),
            { lineHeight: 20, textAlign: 'center', color: theme.textSecondary },
          ]}
        >
          {hint}
        </Text>
      ) : null}
      <SignInButtons showSignup={showSignup} />
    </View>
  );
}

function SignInButtons({ showSignup }: { showSignup: boolean }) {
  const router = useRouter();
  const { translate } = useTranslate();
  return (
    <View style={{ alignSelf: 'stretch', gap: Space.sm, marginTop: Space.sm }}>
      <Button title={translate('auth.login')} onPress={() => router.push('/(auth)/welcome')} />
      {showSignup && (
        <Button
          title={translate('auth.signup')}
          variant="secondary"
          onPress={() => router.push('/(auth)/signup')}
        />
      )}
    </View>
  );
}
