import { Redirect, Stack, useLocalSearchParams } from 'expo-router';
import { useRef, useState } from 'react';
import { View } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { supabase } from '@/data/backend';
import { Button } from '@/ui/controls/Button';
import { hapticError, hapticSuccess, useGoBack, useReduceMotion } from '@/ui/device';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { useCaptcha } from './captcha';
import { TurnstileWidget } from './captcha/TurnstileWidget';
import { closeAuth } from './close-auth';
import { CODE_LENGTH, CodeField } from './CodeField';
import type { Contact } from './contact';
import { mapAuthError } from './errors';
import { FormPage } from './FormPage';
import { getCodeRecipient, requestCode, type CodeMode } from './one-time-code';
import { ResendButton } from './ResendButton';
import { SignupStep } from './signup/SignupStep';
import { StepHeading } from './StepHeading';
import { TextButton } from './TextButton';
import { useCountdown } from './useCountdown';

const SHAKE = [-6, 6, -4, 4, 0];
const SHAKE_MS = 45;

// The challenge runs in the last seconds of the wait, so that its token is there when it ends.
const CAPTCHA_FROM_SECONDS = 5;

/** Asks for the code that was just sent, to sign up or to log in. */
export function VerifyOtpScreen() {
  const params = useLocalSearchParams<{ mode?: string }>();
  const mode: CodeMode = params.mode === 'signup' ? 'signup' : 'login';
  const [contact] = useState(getCodeRecipient);
  const start = mode === 'signup' ? '/(auth)/signup' : '/(auth)/login';
  if (!contact) return <Redirect href={start} />;
  return <CodeForm contact={contact} mode={mode} />;
}

function CodeForm({ contact, mode }: { contact: Contact; mode: CodeMode }) {
  const { translate } = useTranslate();
  const captcha = useCaptcha('otp_resend');
  const reduceMotion = useReduceMotion();
  const goBack = useGoBack(mode === 'signup' ? '/(auth)/signup' : '/(auth)/login');
  const resendWait = contact.phone === undefined ? 60 : 30;
  const countdown = useCountdown(resendWait);

  const [code, setCode] = useState('');
  const [isVerifying, setIsVerifying] = useState(false);
  const [isVerified, setIsVerified] = useState(false);
  const [message, setMessage] = useState<string | null>(null);
  const lastTried = useRef('');

  const shift = useSharedValue(0);
  const shaking = useAnimatedStyle(() => ({ transform: [{ translateX: shift.get() }] }));

  function refuse(text: string) {
    setMessage(text);
    hapticError();
    if (reduceMotion) return;
    shift.set(withSequence(...SHAKE.map((x) => withTiming(x, { duration: SHAKE_MS }))));
  }

  async function verify(token: string) {
    lastTried.current = token;
    setMessage(null);
    setIsVerifying(true);
    const { data, error } = await supabase.auth
      .verifyOtp(
        contact.phone === undefined
          ? { email: contact.email, token, type: 'email' }
          : { phone: contact.phone, token, type: 'sms' },
      )
      .finally(() => setIsVerifying(false));
    if (error)
      return refuse(mapAuthError(error, translate, { fallback: 'auth.errors.invalidOtp' }));
    setIsVerified(true);
    hapticSuccess();
    // An unfinished sign-up goes on by itself: the session provider opens its next step.
    if (data.user?.user_metadata.pending_signup !== true) closeAuth();
  }

  function handleChange(next: string) {
    setCode(next);
    const isNew = next.length === CODE_LENGTH && next !== lastTried.current;
    if (isNew && !isVerifying) void verify(next);
  }

  async function resend() {
    setMessage(null);
    const { error } = await requestCode({ contact, mode, captchaToken: captcha.token }).finally(
      captcha.reset,
    );
    if (error) setMessage(mapAuthError(error, translate));
    else countdown.start(resendWait);
  }

  const lines =
    contact.phone === undefined
      ? [
          translate('auth.otpSentToEmail', { email: contact.email }),
          translate('auth.emailLinkHint'),
        ]
      : [translate('auth.otpSentTo', { phone: contact.phone })];

  const content = (
    <>
      <StepHeading title={translate('auth.verifyCodeTitle')} lines={lines} />
      <Animated.View style={shaking}>
        <CodeField
          autoFocus
          accessibilityLabel={translate('auth.otpCode')}
          value={code}
          onChange={handleChange}
          error={message !== null}
          success={isVerified}
        />
      </Animated.View>
      <ServerError message={message} />
      <Button
        title={translate('auth.verifyCode')}
        loading={isVerifying}
        disabled={code.length < CODE_LENGTH}
        onPress={() => verify(code)}
      />
      <View style={{ alignItems: 'center', gap: Space.sm, paddingTop: Space.sm }}>
        {countdown.seconds <= CAPTCHA_FROM_SECONDS && (
          <View style={{ alignSelf: 'stretch' }}>
            <TurnstileWidget {...captcha.widgetProps} />
          </View>
        )}
        <ResendButton
          label={translate('auth.resendCode')}
          wait={countdown.seconds}
          disabled={captcha.pending}
          onPress={resend}
        />
        <TextButton
          label={translate(contact.phone === undefined ? 'auth.wrongEmail' : 'auth.changeNumber')}
          color="textSecondary"
          weight="plain"
          onPress={goBack}
        />
      </View>
    </>
  );

  if (mode === 'login') return <FormPage>{content}</FormPage>;
  return (
    <>
      <Stack.Screen options={{ title: translate('auth.signup') }} />
      <SignupStep step={2}>{content}</SignupStep>
    </>
  );
}
