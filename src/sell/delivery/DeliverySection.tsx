import { View } from 'react-native';

import { GuidanceNote } from '@/guidance/GuidanceNote';
import { Divider } from '@/ui/controls/Divider';
import { FieldError } from '@/ui/fields/FieldError';
import { FormSection } from '@/ui/fields/FormSection';
import { ToggleField } from '@/ui/fields/ToggleField';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import {
  useFieldError,
  useFieldValue,
  useIsSectionInvalid,
  useListingForm,
} from '../form/form-context';
import { CityField } from './CityField';
import { MeetupPlacesField } from './MeetupPlacesField';

export function DeliverySection() {
  const { translate } = useTranslate();
  const form = useListingForm();
  const isInvalid = useIsSectionInvalid('delivery');
  const isInPerson = useFieldValue('offers_in_person');
  const isShipped = useFieldValue('offers_shipping');
  const places = useFieldValue('meetup_places');
  const placesError = useFieldError('meetup_places');
  const deliveryError = useFieldError('offers_in_person');

  return (
    <FormSection title={translate('listing.delivery.title')} invalid={isInvalid}>
      <ToggleField
        variant="bare"
        label={translate('listing.handoverMethods.in_person')}
        value={isInPerson}
        onValueChange={(offers_in_person) => form.set({ offers_in_person })}
      />
      {isInPerson && (
        <View style={{ gap: Space.md, paddingBottom: Space.md }}>
          <MeetupPlacesField
            places={places}
            error={placesError}
            onChange={(meetup_places) => form.set({ meetup_places })}
          />
          <GuidanceNote id="sell.meetInPublic" />
        </View>
      )}
      <Divider />
      <ToggleField
        variant="bare"
        label={translate('listing.handoverMethods.shipping')}
        value={isShipped}
        onValueChange={(offers_shipping) => form.set({ offers_shipping })}
      />
      <FieldError message={deliveryError} />
      <Divider />
      <CityField />
    </FormSection>
  );
}
