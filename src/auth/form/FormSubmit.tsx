import type { ReactNode } from 'react';
import type { FieldValues } from 'react-hook-form';

import { Button } from '@/ui/controls/Button';
import { ServerError } from '@/ui/fields/ServerError';

import { TurnstileWidget } from '../captcha/TurnstileWidget';
import type { AuthForm } from './useAuthForm';

type FormSubmitProps<Values extends FieldValues> = {
  form: AuthForm<Values>;
  title: string;
  testID?: string;
  /** Stands between the message line and the button. */
  children?: ReactNode;
};

/** The end of a form: its captcha if it has one, its message line and its button. */
export function FormSubmit<Values extends FieldValues>({
  form: { captcha, message, isSubmitting, submit },
  children,
  ...button
}: FormSubmitProps<Values>) {
  return (
    <>
      {captcha && <TurnstileWidget {...captcha.widgetProps} />}
      <ServerError message={message} />
      {children}
      <Button {...button} loading={isSubmitting} disabled={captcha?.pending} onPress={submit} />
    </>
  );
}
