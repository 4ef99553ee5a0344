import Constants from 'expo-constants';
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { ScrollView } from 'react-native';

import { useAuth } from '@/data/session';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useWhileShown } from '@/ui/navigation';
import { Layout, Space } from '@/ui/tokens';

import { AccountSection } from './AccountSection';
import { IdentityCard, SignedOutCard } from './IdentityCard';
import { PreferencesSection } from './PreferencesSection';
import { signOut } from './sign-out';
import { SupportSection } from './SupportSection';

export function SettingsScreen() {
  const router = useRouter();
  const whileShown = useWhileShown();
  const { translate } = useTranslate();
  const { session, isLoading } = useAuth();
  const [isSigningOut, setIsSigningOut] = useState(false);
  const version = Constants.expoConfig?.version;

  async function leave() {
    setIsSigningOut(true);
    await signOut().catch(() => {});
    setIsSigningOut(false);
    if (router.canDismiss()) router.dismissAll();
    else whileShown(() => router.replace('/'));
  }

  if (isLoading) return null;
  return (
    <ScrollView contentContainerStyle={[Layout.formPage, { paddingBottom: Space.xxl }]}>
      {session ? <IdentityCard /> : <SignedOutCard />}
      {session && <AccountSection user={session.user} />}
      <PreferencesSection isSignedIn={session !== null} />
      <SupportSection />
      {session && (
        <Button
          title={translate('auth.logout')}
          variant="secondary"
          loading={isSigningOut}
          onPress={() => void leave()}
          style={{ marginTop: Space.xs }}
        />
      )}
      {!!version && (
        <Text rung="label" color="textSecondary" style={{ textAlign: 'center' }}>
          {translate('settings.version', { version })}
        </Text>
      )}
    </ScrollView>
  );
}
