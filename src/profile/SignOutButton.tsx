import { useRouter } from 'expo-router';
import { useState } from 'react';

import { Button } from '@/ui/controls/Button';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { signOut } from './sign-out';

export function SignOutButton() {
  const router = useRouter();
  const { translate } = useTranslate();
  const [isBusy, setIsBusy] = useState(false);

  async function handlePress() {
    setIsBusy(true);
    await signOut().catch(() => setIsBusy(false));
    if (router.canDismiss()) router.dismissAll();
  }

  return (
    <Button
      title={translate('auth.logout')}
      variant="secondary"
      loading={isBusy}
      onPress={() => void handlePress()}
      style={{ marginTop: Space.xs }}
    />
  );
}
