import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { View } from 'react-native';

import { supabase } from '@/data/backend';
import { publicProfileKeys } from '@/data/query-keys';
import { useAuth } from '@/data/session';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { VerifiedBadge } from '@/ui/controls/VerifiedBadge';
import { hapticError, hapticSuccess, useGoBack } from '@/ui/device';
import { ServerError } from '@/ui/fields/ServerError';
import { TextField } from '@/ui/fields/TextField';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { CODE_LENGTH, CodeField } from './CodeField';
import { nationalDigits, PHONE_LENGTH, PHONE_PREFIX } from './contact';
import { FormPage } from './FormPage';
import { ResendButton } from './ResendButton';
import { TextButton } from './TextButton';
import { useCountdown } from './useCountdown';

const RESEND_WAIT = 30;

type AuthFailure = { code?: string; message: string };

const isRateLimit = ({ message }: AuthFailure) => message.includes('security purposes');

function sendingError(error: AuthFailure): TextKey {
  const { code = '', message } = error;
  if (code === 'phone_exists' || message.includes('already')) {
    return 'settings.verifyPhone.errors.taken';
  }
  if (isRateLimit(error) || code.startsWith('over_')) return 'auth.errors.otpRateLimited';
  return code === 'sms_send_failed' ? 'auth.errors.smsUnavailable' : 'auth.errors.generic';
}

/** Confirms that the person receives codes at a number, or shows the number already confirmed. */
export function VerifyPhoneScreen() {
  const user = useAuth().session?.user;
  const [isChanging, setIsChanging] = useState(false);
  return (
    <FormPage>
      {user?.phone_confirmed_at && !isChanging ? (
        <VerifiedNumber phone={user.phone} onChange={() => setIsChanging(true)} />
      ) : (
        <NewNumber onVerified={() => setIsChanging(false)} />
      )}
    </FormPage>
  );
}

function VerifiedNumber({ phone, onChange }: { phone?: string; onChange: () => void }) {
  const { translate } = useTranslate();
  const goBack = useGoBack('/settings');
  return (
    <>
      <VerifiedBadge verifiedAt="yes" size="md" />
      <Text rung="headline">{translate('settings.verifyPhone.verifiedTitle')}</Text>
      {phone && (
        <Text>
          {translate('settings.verifyPhone.currentNumber', {
            phone: phone.startsWith('+') ? phone : `+${phone}`,
          })}
        </Text>
      )}
      <ScopeHint />
      <Button variant="secondary" title={translate('common.back')} onPress={goBack} />
      <TextButton label={translate('settings.verifyPhone.changeNumber')} onPress={onChange} />
    </>
  );
}

function ScopeHint() {
  const { translate } = useTranslate();
  return (
    <Text rung="bodySmall" color="textSecondary" leading={1.4}>
      {translate('settings.verifyPhone.scopeHint')}
    </Text>
  );
}

function NewNumber({ onVerified }: { onVerified: () => void }) {
  const { translate } = useTranslate();
  const queryClient = useQueryClient();
  const countdown = useCountdown();
  const [digits, setDigits] = useState('');
  const [pendingNumber, setPendingNumber] = useState<string | null>(null);
  const [code, setCode] = useState('');
  const [busy, setBusy] = useState<'sending' | 'verifying' | null>(null);
  const [error, setError] = useState<TextKey | null>(null);
  const message = error && translate(error);

  async function sendCode() {
    if (digits.length !== PHONE_LENGTH) return setError('auth.errors.phoneFormat');
    const phone = PHONE_PREFIX + digits;
    setError(null);
    setBusy('sending');
    const { error: failure } = await supabase.auth
      .updateUser({ phone })
      .finally(() => setBusy(null));
    if (failure) return setError(sendingError(failure));
    setPendingNumber(phone);
    setCode('');
    countdown.start(RESEND_WAIT);
  }

  async function verify(phone: string) {
    setError(null);
    setBusy('verifying');
    const { error: failure } = await supabase.auth
      .verifyOtp({ phone, token: code, type: 'phone_change' })
      .finally(() => setBusy(null));
    if (failure) {
      hapticError();
      return setError(
        isRateLimit(failure) ? 'auth.errors.otpRateLimited' : 'auth.errors.invalidOtp',
      );
    }
    hapticSuccess();
    onVerified();
    await queryClient.invalidateQueries({ queryKey: publicProfileKeys.summaryAll });
  }

  if (pendingNumber === null) {
    return (
      <>
        <Text rung="headline">{translate('settings.verifyPhone.intro')}</Text>
        <ScopeHint />
        <TextField
          label={translate('auth.phone')}
          hint={PHONE_PREFIX}
          keyboardType="number-pad"
          autoComplete="tel"
          value={digits}
          onChangeText={(text) => setDigits(nationalDigits(text))}
          onSubmitEditing={sendCode}
        />
        <ServerError message={message} />
        <Button
          title={translate('auth.sendCode')}
          loading={busy === 'sending'}
          disabled={digits.length !== PHONE_LENGTH}
          onPress={sendCode}
        />
      </>
    );
  }
  return (
    <>
      <Text>{translate('auth.otpSentTo', { phone: pendingNumber })}</Text>
      <CodeField
        autoFocus
        accessibilityLabel={translate('auth.otpCode')}
        value={code}
        onChange={setCode}
        error={error !== null}
      />
      <ServerError message={message} />
      <Button
        title={translate('auth.verifyCode')}
        loading={busy === 'verifying'}
        disabled={code.length < CODE_LENGTH}
        onPress={() => verify(pendingNumber)}
      />
      <View style={{ gap: Space.md, paddingTop: Space.sm }}>
        <ResendButton
          label={translate('auth.resendCode')}
          wait={countdown.seconds}
          disabled={busy === 'sending'}
          onPress={sendCode}
        />
        <TextButton
          label={translate('auth.changeNumber')}
          color="textSecondary"
          weight="plain"
          onPress={() => {
            setPendingNumber(null);
            setError(null);
          }}
        />
      </View>
    </>
  );
}
