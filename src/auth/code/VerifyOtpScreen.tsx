import type { User } from '@supabase/supabase-js';
import { Redirect, Stack, useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import Animated from 'react-native-reanimated';

import { useUserId } from '@/data/session';
import { Button } from '@/ui/controls/Button';
import { hapticError, hapticSuccess } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useGoBack, useWhileShown } from '@/ui/navigation';
import { Space } from '@/ui/tokens';

import { TurnstileWidget } from '../captcha/TurnstileWidget';
import { useCaptcha } from '../captcha/useCaptcha';
import { useCloseAuth } from '../close-auth';
import type { Contact } from '../contact';
import { mapAuthError } from '../errors';
import { FormPage } from '../form/FormPage';
import { StepHeading } from '../form/StepHeading';
import { TextButton } from '../form/TextButton';
import { useMessageLine } from '../form/useMessageLine';
import { SignupStep } from '../signup/SignupStep';
import { CODE_LENGTH, CodeError, CodeField } from './CodeField';
import { getCodeRecipient, requestCode, verifyCode, type CodeMode } from './one-time-code';
import { ResendButton } from './ResendButton';
import { useCode } from './useCode';
import { useCountdown } from './useCountdown';
import { useShake } from './useShake';

const CONTACT_SCREENS = { signup: '/(auth)/signup', login: '/(auth)/login' } as const;
const RESEND_SECONDS = { email: 60, phone: 30 };

// The challenge runs in the last seconds of the wait, so that its token is there when it ends.
const CAPTCHA_FROM_SECONDS = 5;

/** Asks for the code that was just sent, to sign up or to log in. */
export function VerifyOtpScreen() {
  const { translate } = useTranslate();
  const mode = useLocalSearchParams().mode === 'signup' ? 'signup' : 'login';
  const [contact] = useState(getCodeRecipient);
  if (!contact) return <Redirect href={CONTACT_SCREENS[mode]} />;

  const form = <CodeForm contact={contact} mode={mode} />;
  if (mode === 'login') return <FormPage>{form}</FormPage>;
  return (
    <>
      <Stack.Screen options={{ title: translate('auth.signup') }} />
      <SignupStep step={2}>{form}</SignupStep>
    </>
  );
}

function CodeForm({ contact, mode }: { contact: Contact; mode: CodeMode }) {
  const closeAuth = useCloseAuth();
  const router = useRouter();
  const { translate } = useTranslate();
  const whileShown = useWhileShown();
  const goBack = useGoBack(CONTACT_SCREENS[mode]);
  const userId = useUserId();
  const captcha = useCaptcha('otp_resend');
  const shake = useShake();
  const resendSeconds = RESEND_SECONDS[contact.email ? 'email' : 'phone'];
  const countdown = useCountdown(resendSeconds);

  const { code, setCode, isNew, makeRoom, isChecking, check } = useCode();
  const [verifiedUser, setVerifiedUser] = useState<User | null>(null);
  const { message, setMessage, fail } = useMessageLine();

  function goOn(user: User | null) {
    if (user?.user_metadata.pending_signup !== true) closeAuth();
    // The session provider opens the name step, but only for somebody who was not signed in before.
    else if (user.id === userId) whileShown(() => router.push('/(auth)/nickname'));
  }

  async function verify() {
    // Back from a later step: the code has been used up, and has done its work.
    if (verifiedUser && verifiedUser.id === userId) return goOn(verifiedUser);
    const answer = await check((token) => {
      setMessage(null);
      return verifyCode(contact, token);
    });
    if (!answer) return;
    const { data, error } = answer;
    if (error) {
      fail(mapAuthError(error, translate, { fallback: 'auth.errors.invalidOtp' }));
      shake.start();
      return hapticError();
    }
    setVerifiedUser(data.user);
    hapticSuccess();
    goOn(data.user);
  }

  function handleChange(next: string) {
    setCode(next);
    if (isNew()) void verify();
  }

  async function resend() {
    setMessage(null);
    const error = await captcha.spend((token) => requestCode(contact, mode, token));
    if (error) return fail(mapAuthError(error, translate));
    countdown.start(resendSeconds);
    makeRoom();
  }

  const lines =
    contact.phone === undefined
      ? [
          translate('auth.otpSentToEmail', { email: contact.email }),
          translate('auth.emailLinkHint'),
        ]
      : [translate('auth.otpSentTo', { phone: contact.phone })];

  return (
    <>
      <StepHeading title={translate('auth.verifyCodeTitle')} lines={lines} />
      <Animated.View style={shake.style}>
        <CodeField
          autoFocus
          accessibilityLabel={translate('auth.otpCode')}
          value={code}
          onChange={handleChange}
          onSubmit={verify}
          error={message !== null}
          success={verifiedUser !== null}
        />
      </Animated.View>
      <CodeError message={message} />
      <Button
        title={translate('auth.verifyCode')}
        loading={isChecking}
        disabled={code.length < CODE_LENGTH}
        onPress={verify}
      />
      <View style={{ gap: Space.xl, paddingTop: Space.sm }}>
        {countdown.seconds <= CAPTCHA_FROM_SECONDS && <TurnstileWidget {...captcha.widgetProps} />}
        <ResendButton
          label={translate('auth.resendCode')}
          wait={countdown.seconds}
          disabled={captcha.pending}
          onPress={resend}
        />
        <TextButton
          label={translate(contact.email ? 'auth.wrongEmail' : 'auth.changeNumber')}
          color="textSecondary"
          weight="plain"
          onPress={goBack}
        />
      </View>
    </>
  );
}
