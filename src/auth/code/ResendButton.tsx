import { useState } from 'react';

import { useTranslate } from '@/ui/i18n';

import { TextButton } from '../form/TextButton';

type ResendButtonProps = {
  /** Seconds until it may be pressed again. */
  wait: number;
  label: string;
  onPress: () => Promise<void>;
  disabled?: boolean;
};

export function ResendButton({ wait, label, onPress, disabled = false }: ResendButtonProps) {
  const { translate } = useTranslate();
  const [isSending, setIsSending] = useState(false);

  function resend() {
    setIsSending(true);
    void onPress().finally(() => setIsSending(false));
  }

  return (
    <TextButton
      label={wait > 0 ? translate('auth.resendCodeIn', { seconds: wait }) : label}
      color={wait > 0 ? 'textSecondary' : 'accentOnChrome'}
      disabled={disabled || isSending || wait > 0}
      onPress={resend}
    />
  );
}
