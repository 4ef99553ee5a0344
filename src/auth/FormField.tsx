import type { ComponentProps } from 'react';
import { useController, type Control, type FieldPath, type FieldValues } from 'react-hook-form';

import { TextField } from '@/ui/fields/TextField';
import { useTranslate, type TextKey } from '@/ui/i18n';

type FormFieldProps<Values extends FieldValues> = Omit<
  ComponentProps<typeof TextField>,
  'value' | 'onChangeText' | 'error' | 'ref'
> & {
  control: Control<Values>;
  name: FieldPath<Values>;
  /** Changes what was typed before it is kept. */
  clean?: (text: string) => string;
};

/** A text field of a form; the form's rules name their messages by key. */
export function FormField<Values extends FieldValues>({
  control,
  name,
  clean = (text) => text,
  ...field
}: FormFieldProps<Values>) {
  const { translate } = useTranslate();
  const {
    field: { ref, value, onChange, onBlur },
    fieldState: { error },
  } = useController({ control, name });
  return (
    <TextField
      {...field}
      ref={ref}
      value={value}
      onChangeText={(text) => onChange(clean(text))}
      onBlur={onBlur}
      error={error?.message && translate(error.message as TextKey)}
    />
  );
}
