import { useTranslate } from '@/ui/i18n';

import { TextButton } from './TextButton';

type ResendButtonProps = {
  /** Seconds until it may be pressed again. */
  wait: number;
  label: string;
  onPress: () => void;
  disabled?: boolean;
};

export function ResendButton({ wait, label, onPress, disabled = false }: ResendButtonProps) {
  const { translate } = useTranslate();
  return (
    <TextButton
      label={wait > 0 ? translate('auth.resendCodeIn', { seconds: wait }) : label}
      color={wait > 0 ? 'textSecondary' : 'accentOnChrome'}
      disabled={disabled || wait > 0}
      onPress={onPress}
    />
  );
}
