import { isAuthRetryableFetchError, type AuthError } from '@supabase/supabase-js';
import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import { supabase } from '@/data/backend';
import { publicProfileKeys } from '@/data/query-keys';
import { hapticError, hapticSuccess } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';

import { useCode } from '../code/useCode';
import { useCountdown } from '../code/useCountdown';
import { PHONE_LENGTH, PHONE_PREFIX } from '../contact';
import { mapAuthError } from '../errors';
import { useMessageLine } from '../form/useMessageLine';
import { prove } from './prove';
import { requestChange } from './request-change';

const RESEND_SECONDS = 30;
const WRONG_CODE = { code: 'otp_expired', message: '' };

const isTaken = ({ code, message }: AuthError) =>
  code === 'phone_exists' || message.includes('already');

/** Answers the error if the number isn't confirmed. */
async function verifyNumber(phone: string, token: string) {
  const { data, error } = await supabase.auth.getUser();
  if (error) return error;
  let failure: AuthError | null = null;
  // The service confirms a number for the account that asked for it last, whoever types the code.
  if (`+${data.user.new_phone}` === phone) {
    const proof = await prove((auth) => auth.verifyOtp({ phone, token, type: 'phone_change' }));
    failure = proof.error;
    if (failure && !isAuthRetryableFetchError(failure)) return failure;
  }
  // A code serves only once: perhaps it has, and only the answer was lost.
  const renewed = await supabase.auth.refreshSession();
  return `+${renewed.data.user?.phone}` === phone ? null : (failure ?? renewed.error ?? WRONG_CODE);
}

/** From a typed number over the code sent to it to its confirmation. */
export function usePhoneChange(confirmedNumber: string | null, onVerified: () => void) {
  const { translate } = useTranslate();
  const queryClient = useQueryClient();
  const countdown = useCountdown();
  const [digits, setDigits] = useState('');
  const [pendingNumber, setPendingNumber] = useState<string | null>(null);
  const { code, setCode, isChecking, check } = useCode();
  const [isSending, setIsSending] = useState(false);
  const { message, setMessage, fail } = useMessageLine();
  // One after the other: a late answer to a change would store the number as it was before its confirmation.
  const isBusy = isSending || isChecking;

  async function sendCode() {
    if (isBusy) return;
    if (digits.length !== PHONE_LENGTH) return setMessage(translate('auth.errors.phoneFormat'));
    const phone = PHONE_PREFIX + digits;
    // For the account's own number the service reports success and sends nothing.
    if (phone === confirmedNumber) return onVerified();
    setMessage(null);
    setIsSending(true);
    const error = await requestChange({ phone }).finally(() => setIsSending(false));
    if (error && isTaken(error)) return fail(translate('settings.verifyPhone.errors.taken'));
    if (error) return fail(mapAuthError(error, translate));
    setPendingNumber(phone);
    setCode('');
    countdown.start(RESEND_SECONDS);
  }

  async function verify() {
    if (!pendingNumber || isBusy) return;
    setMessage(null);
    const answer = await check(async (token) => ({
      error: await verifyNumber(pendingNumber, token),
    }));
    if (!answer) return;
    if (answer.error) {
      fail(mapAuthError(answer.error, translate, { fallback: 'auth.errors.invalidOtp' }));
      return hapticError();
    }
    hapticSuccess();
    onVerified();
    await queryClient.invalidateQueries({ queryKey: publicProfileKeys.summaryAll });
  }

  function changeNumber() {
    setPendingNumber(null);
    setCode('');
    setMessage(null);
  }

  return {
    digits,
    setDigits,
    pendingNumber,
    code,
    setCode,
    isSending,
    isChecking,
    message,
    resendWait: countdown.seconds,
    sendCode,
    verify,
    changeNumber,
  };
}
