import { useState } from 'react';
import { View } from 'react-native';

import { useAuth } from '@/data/session';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { VerifiedBadge } from '@/ui/controls/VerifiedBadge';
import { ServerError } from '@/ui/fields/ServerError';
import { TextField } from '@/ui/fields/TextField';
import { useTranslate } from '@/ui/i18n';
import { useGoBack } from '@/ui/navigation';
import { SignedOutView } from '@/ui/states/SignedOutView';
import { Space } from '@/ui/tokens';

import { CODE_LENGTH, CodeError, CodeField } from '../code/CodeField';
import { ResendButton } from '../code/ResendButton';
import { nationalDigits, PHONE_LENGTH, PHONE_PREFIX } from '../contact';
import { FormPage } from '../form/FormPage';
import { INPUT_KINDS } from '../form/input-kinds';
import { TextButton } from '../form/TextButton';
import { usePhoneChange } from './usePhoneChange';

/** Confirms that the person receives codes at a number, or shows the number already confirmed. */
export function VerifyPhoneScreen() {
  const { session, isLoading } = useAuth();
  const [isChanging, setIsChanging] = useState(false);
  if (isLoading) return null;
  if (!session) return <SignedOutView icon="call-outline" />;

  const { id, phone, phone_confirmed_at: verifiedAt } = session.user;
  const number = phone && verifiedAt ? phone.replace(/^\+?/, '+') : null;
  return (
    <FormPage key={id}>
      {verifiedAt && !isChanging ? (
        <Verified number={number} verifiedAt={verifiedAt} onChange={() => setIsChanging(true)} />
      ) : (
        <NewNumber confirmedNumber={number} onVerified={() => setIsChanging(false)} />
      )}
    </FormPage>
  );
}

type VerifiedProps = { number: string | null; verifiedAt: string; onChange: () => void };

function Verified({ number, verifiedAt, onChange }: VerifiedProps) {
  const { translate } = useTranslate();
  const goBack = useGoBack('/settings');
  return (
    <>
      <View style={{ gap: Space.sm, paddingVertical: Space.sm }}>
        <VerifiedBadge verifiedAt={verifiedAt} size="md" style={{ marginBottom: Space.xs }} />
        <Lead>{translate('settings.verifyPhone.verifiedTitle')}</Lead>
        {number && (
          <Text>{translate('settings.verifyPhone.currentNumber', { phone: number })}</Text>
        )}
        <ScopeHint />
      </View>
      <Button variant="secondary" title={translate('common.back')} onPress={goBack} />
      <TextButton label={translate('settings.verifyPhone.changeNumber')} onPress={onChange} />
    </>
  );
}

type NewNumberProps = { confirmedNumber: string | null; onVerified: () => void };

function NewNumber({ confirmedNumber, onVerified }: NewNumberProps) {
  const { translate } = useTranslate();
  const change = usePhoneChange(confirmedNumber, onVerified);

  if (change.pendingNumber === null) {
    return (
      <>
        <View style={{ gap: Space.sm, paddingVertical: Space.sm }}>
          <Lead>{translate('settings.verifyPhone.intro')}</Lead>
          <ScopeHint />
        </View>
        <TextField
          {...INPUT_KINDS.phone}
          label={translate('auth.phone')}
          hint={PHONE_PREFIX}
          value={change.digits}
          onChangeText={(text) => change.setDigits(nationalDigits(text))}
          blurOnSubmit={false}
          onSubmitEditing={change.sendCode}
        />
        <ServerError message={change.message} />
        <Button
          title={translate('auth.sendCode')}
          loading={change.isSending}
          disabled={change.digits.length !== PHONE_LENGTH}
          onPress={change.sendCode}
        />
      </>
    );
  }
  return (
    <>
      <View style={{ paddingTop: Space.sm }}>
        <Lead>{translate('auth.otpSentTo', { phone: change.pendingNumber })}</Lead>
      </View>
      <CodeField
        autoFocus
        accessibilityLabel={translate('auth.otpCode')}
        value={change.code}
        onChange={change.setCode}
        onSubmit={change.verify}
        error={change.message !== null}
      />
      <CodeError message={change.message} />
      <Button
        title={translate('auth.verifyCode')}
        loading={change.isChecking}
        disabled={change.code.length < CODE_LENGTH || change.isSending}
        onPress={change.verify}
      />
      <View style={{ gap: Space.xl, paddingTop: Space.sm }}>
        <ResendButton
          label={translate('auth.resendCode')}
          wait={change.resendWait}
          onPress={change.sendCode}
        />
        <TextButton
          label={translate('auth.changeNumber')}
          color="textSecondary"
          weight="plain"
          onPress={change.changeNumber}
        />
      </View>
    </>
  );
}

function Lead({ children }: { children: string }) {
  return (
    <Text accessibilityRole="header" rung="title" weight="semibold" serif leading={1.25}>
      {children}
    </Text>
  );
}

function ScopeHint() {
  const { translate } = useTranslate();
  return (
    <Text color="textSecondary" leading={1.4}>
      {translate('settings.verifyPhone.scopeHint')}
    </Text>
  );
}
