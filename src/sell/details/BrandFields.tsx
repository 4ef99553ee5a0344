import { View } from 'react-native';

import { MAX_BRAND_LENGTH } from '@/data/listings/form';
import { OTHER_BRAND_ID } from '@/data/listings/listing';
import { MissingRows } from '@/data/MissingRows';
import { brandsQueryOptions, useBrands } from '@/data/taxonomy';
import { SelectField } from '@/ui/fields/SelectField';
import { TextField } from '@/ui/fields/TextField';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Space } from '@/ui/tokens';

import { useFieldError, useFieldValue, useListingForm } from '../form/form-context';

function OtherBrandField() {
  const { textPlaceholder } = useTheme();
  const { translate } = useTranslate();
  const form = useListingForm();
  return (
    <View style={{ paddingBottom: Space.md }}>
      <TextField
        label={translate('listing.otherBrand')}
        placeholder={translate('listing.otherBrandPlaceholder')}
        placeholderTextColor={textPlaceholder}
        maxLength={MAX_BRAND_LENGTH}
        value={useFieldValue('brand_other') ?? ''}
        error={useFieldError('brand_other')}
        onChangeText={(brand_other) => form.set({ brand_other })}
      />
    </View>
  );
}

export function BrandFields({ subcategoryId }: { subcategoryId: number }) {
  const { textPlaceholder } = useTheme();
  const { translate } = useTranslate();
  const form = useListingForm();
  const brandId = useFieldValue('brand_id');
  const brands = useBrands(subcategoryId).data;

  return (
    <>
      <SelectField
        variant="row"
        label={translate('listing.brand')}
        placeholder={translate('listing.selectBrand')}
        placeholderTextColor={textPlaceholder}
        options={[
          ...(brands ?? []).map(({ id, name_es }) => ({ id, label: name_es })),
          { id: OTHER_BRAND_ID, label: translate('listing.otherBrand') },
        ]}
        missing={!brands && <MissingRows list={brandsQueryOptions(subcategoryId)} />}
        value={brandId ?? null}
        onChange={(brand_id) =>
          form.set({ brand_id, ...(brand_id !== OTHER_BRAND_ID && { brand_other: undefined }) })
        }
      />
      {brandId === OTHER_BRAND_ID && <OtherBrandField />}
    </>
  );
}
