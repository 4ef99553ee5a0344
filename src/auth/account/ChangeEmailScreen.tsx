import { useState } from 'react';

import { useAuth } from '@/data/session';
import { requestLink } from '@/data/session/mailed-links';
import { useIsSignedOut } from '@/data/session/useIsSignedOut';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useGoBack } from '@/ui/navigation';
import { EmptyState } from '@/ui/states/EmptyState';
import { SignedOutView } from '@/ui/states/SignedOutView';

import { emailForm } from '../contact';
import { mapAuthError, type AuthErrorRule } from '../errors';
import { FormField } from '../form/FormField';
import { FormPage } from '../form/FormPage';
import { FormSubmit } from '../form/FormSubmit';
import { useAuthForm } from '../form/useAuthForm';
import { requestChange } from './request-change';

const RULES: AuthErrorRule[] = [
  { message: ['already', 'registered'], key: 'auth.errors.emailTaken' },
];

export function ChangeEmailScreen() {
  const userId = useAuth().session?.user.id;
  if (useIsSignedOut()) return <SignedOutView icon="mail-outline" />;
  // What was typed goes with whoever typed it: a second tab may still be open for the next person.
  return <EmailForm key={userId} />;
}

function EmailForm() {
  const { translate } = useTranslate();
  const goBack = useGoBack('/settings');
  const currentEmail = useAuth().session?.user.email;
  const [isSent, setIsSent] = useState(false);

  const form = useAuthForm({
    schema: emailForm,
    defaultValues: { email: '' },
    async send({ email }) {
      if (email.toLowerCase() === currentEmail?.toLowerCase()) {
        return translate('auth.errors.sameEmail');
      }
      const { error } = await requestLink('email-change', async (redirectTo) => ({
        error: await requestChange({ email }, redirectTo),
      }));
      if (error) return mapAuthError(error, translate, { rules: RULES });
      setIsSent(true);
    },
  });

  if (isSent) {
    return (
      <EmptyState
        icon="mail-unread-outline"
        title={translate('auth.emailChangeSentTitle')}
        subtitle={translate('auth.emailChangeSent')}
        actionLabel={translate('common.back')}
        onActionPress={goBack}
      />
    );
  }
  return (
    <FormPage>
      {currentEmail ? (
        <Text color="textSecondary" leading={1.4}>
          {translate('auth.currentEmail', { email: currentEmail })}
        </Text>
      ) : null}
      <FormField form={form} name="email" kind="email" label={translate('auth.newEmail')} />
      <FormSubmit form={form} title={translate('auth.changeEmail')} />
    </FormPage>
  );
}
