import { CONDITIONS } from '@/data/listings/listing';
import { SelectField } from '@/ui/fields/SelectField';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';

import { useFieldError, useFieldValue, useListingForm } from '../form/form-context';

export function ConditionField() {
  const { textPlaceholder } = useTheme();
  const { translate } = useTranslate();
  const form = useListingForm();
  return (
    <SelectField
      variant="row"
      label={translate('listing.condition')}
      placeholder={translate('listing.selectCondition')}
      placeholderTextColor={textPlaceholder}
      options={CONDITIONS.map((id) => ({ id, label: translate(`listing.conditions.${id}`) }))}
      value={useFieldValue('condition') ?? null}
      error={useFieldError('condition')}
      onChange={(condition) => form.set({ condition })}
    />
  );
}
