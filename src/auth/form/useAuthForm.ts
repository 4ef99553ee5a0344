import { zodResolver } from '@hookform/resolvers/zod';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useForm, type DefaultValues, type FieldValues } from 'react-hook-form';
import type { z } from 'zod';

import { useOneAtATime } from '@/ui/useOneAtATime';

import type { Captcha } from '../captcha/useCaptcha';
import { useMessageLine } from './useMessageLine';

type Options<Values extends FieldValues> = {
  /** Its rules name their messages by key. */
  schema: z.ZodType<Values, Values>;
  defaultValues: DefaultValues<Values>;
  /** Nothing is sent while it has no token. */
  captcha?: Captcha;
  /** Makes the request and returns what went wrong. */
  send: (values: Values) => Promise<string | void>;
};

export type AuthForm<Values extends FieldValues> = ReturnType<typeof useAuthForm<Values>>;

/** A form with one message line, which is sent once at a time. */
export function useAuthForm<Values extends FieldValues>({
  schema,
  defaultValues,
  captcha,
  send,
}: Options<Values>) {
  const { control, formState, getValues, handleSubmit, setFocus, setValue } = useForm<Values>({
    resolver: zodResolver(schema),
    defaultValues,
  });
  const { message, setMessage, fail } = useMessageLine();
  const oneAtATime = useOneAtATime();
  const waitingValues = useRef<string | null>(null);
  const isBlocked = captcha?.pending ?? false;

  const submit = () =>
    oneAtATime(async () => {
      waitingValues.current = isBlocked ? JSON.stringify(getValues()) : null;
      if (isBlocked) return;
      await handleSubmit(async (values) => {
        setMessage(null);
        const failure = await send(values);
        if (failure) fail(failure);
      })();
    });

  // Enter often comes before the captcha's token. It counts then, unless the person typed on.
  const submitWaiting = useEffectEvent(() => {
    const isUnchanged = waitingValues.current === JSON.stringify(getValues());
    waitingValues.current = null;
    if (isUnchanged) submit();
  });
  useEffect(() => {
    if (!isBlocked) submitWaiting();
  }, [isBlocked]);

  return {
    control,
    getValues,
    setFocus,
    setValue,
    captcha,
    message,
    setMessage,
    fail,
    isSubmitting: formState.isSubmitting,
    submit,
  };
}
