import { useRouter } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';

import { supabase } from '@/data/backend';
import { readStoredSession } from '@/data/backend/keep-members';
import { useAuth } from '@/data/session';
import { signOutLocally } from '@/data/session/sign-out-locally';
import { signOutIfEnded } from '@/data/session/useEndedSession';
import { useIsSignedOut } from '@/data/session/useIsSignedOut';
import { unregisterPushToken } from '@/notifications/push-token';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/controls/Card';
import { Icon } from '@/ui/controls/Icon';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useGoBack, useWhileShown } from '@/ui/navigation';
import { SignedOutView } from '@/ui/states/SignedOutView';
import { useTheme } from '@/ui/theme';
import { DISPLAY_LEADING, Layout, Space, UpperCaption } from '@/ui/tokens';

import { FormPage } from '../form/FormPage';
import { useMessageLine } from '../form/useMessageLine';

const ERASED = ['listings', 'conversations', 'reviews', 'profile'] as const;

/** The page is the confirmation: its danger button deletes at once. */
export function DeleteAccountScreen() {
  const router = useRouter();
  const { translate } = useTranslate();
  const whileShown = useWhileShown();
  const { danger } = useTheme();
  const goBack = useGoBack('/settings/privacy');
  const userId = useAuth().session?.user.id;
  const isSignedOut = useIsSignedOut();
  const [isDeleting, setIsDeleting] = useState(false);
  const { message, setMessage, fail } = useMessageLine();

  /** Each request may take until the session has ended, or somebody else has signed in. */
  const isStillHere = async () => (await readStoredSession(supabase.auth))?.user.id === userId;

  async function deleteAccount() {
    setMessage(null);
    setIsDeleting(true);
    await unregisterPushToken().catch(() => undefined);
    if (!(await isStillHere())) return setIsDeleting(false);
    const { error } = await supabase.functions.invoke('delete-account');
    // Perhaps only the answer was lost: then the session has ended with the account.
    if (error) await signOutIfEnded().catch(() => undefined);
    // 401: it had ended before, on another device, and the account is still there.
    if (error && (error.context?.status === 401 || (await isStillHere()))) {
      setIsDeleting(false);
      return fail(translate('auth.errors.generic'));
    }
    if (await isStillHere()) await signOutLocally();
    whileShown(() => (router.canDismiss() ? router.dismissAll() : router.replace('/')));
  }

  if (isSignedOut && !isDeleting) return <SignedOutView icon="trash-outline" />;
  return (
    <FormPage>
      <View style={{ gap: Space.xs }}>
        <Text accessibilityRole="header" rung="display" serif leading={DISPLAY_LEADING}>
          {translate('settings.deleteAccount.heading')}
        </Text>
        <Text color="textSecondary" leading={1.4}>
          {translate('settings.deleteAccount.body')}
        </Text>
      </View>
      <Card style={{ gap: Space.md, padding: Space.lg }}>
        <Text rung="captionStrong" color="textSecondary" style={UpperCaption}>
          {translate('settings.deleteAccount.itemsTitle')}
        </Text>
        {ERASED.map((item) => (
          <View key={item} style={{ ...Layout.row2, alignItems: 'flex-start' }}>
            <Icon name="close-circle" size="sm" color={danger} style={{ marginTop: Space.hair }} />
            <Text leading={1.4} style={{ flex: 1 }}>
              {translate(`settings.deleteAccount.items.${item}`)}
            </Text>
          </View>
        ))}
      </Card>
      <Button
        variant="secondary"
        title={translate('settings.deleteAccount.cancel')}
        disabled={isDeleting}
        onPress={goBack}
      />
      <Button
        variant="danger"
        title={translate('settings.deleteAccount.confirm')}
        loading={isDeleting}
        onPress={deleteAccount}
      />
      {message && (
        <Text accessibilityRole="alert" color="danger" style={{ textAlign: 'center' }}>
          {message}
        </Text>
      )}
    </FormPage>
  );
}
