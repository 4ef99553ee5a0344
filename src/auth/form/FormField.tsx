import { useController, type FieldPath, type FieldValues } from 'react-hook-form';
import { Platform, type TextInputProps } from 'react-native';

import { TextField } from '@/ui/fields/TextField';
import { useTranslate, type TextKey } from '@/ui/i18n';

import { nationalDigits } from '../contact';
import { INPUT_KINDS } from './input-kinds';
import type { AuthForm } from './useAuthForm';

type FormFieldProps<Values extends FieldValues> = Pick<
  TextInputProps,
  'autoFocus' | 'maxLength' | 'testID'
> & {
  form: AuthForm<Values>;
  name: FieldPath<Values>;
  kind: keyof typeof INPUT_KINDS;
  label: string;
  hint?: string;
  /** Where the return key leads; without it, the key sends the form. */
  next?: FieldPath<Values>;
};

export function FormField<Values extends FieldValues>({
  form,
  name,
  kind,
  next,
  ...field
}: FormFieldProps<Values>) {
  const { translate } = useTranslate();
  const {
    field: { ref, value, onChange, onBlur },
    fieldState: { error },
  } = useController({ control: form.control, name });

  function handleReturn() {
    // In a browser Enter sends a form that is filled in, from any of its fields.
    if (next && (Platform.OS !== 'web' || !form.getValues(next))) form.setFocus(next);
    else form.submit();
  }

  return (
    <TextField
      {...INPUT_KINDS[kind]}
      {...field}
      ref={ref}
      value={value}
      error={error?.message && translate(error.message as TextKey)}
      onChangeText={(text) => onChange(kind === 'phone' ? nationalDigits(text) : text)}
      onBlur={onBlur}
      returnKeyType={next ? 'next' : 'go'}
      submitBehavior={next ? 'submit' : 'blurAndSubmit'}
      // The browser knows only this older setting: the focus stays, for correcting a refusal.
      blurOnSubmit={false}
      onSubmitEditing={handleReturn}
    />
  );
}
