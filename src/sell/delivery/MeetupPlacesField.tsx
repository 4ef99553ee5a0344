import { useState } from 'react';
import { View } from 'react-native';

import { MAX_MEETUP_PLACES } from '@/data/listings/form';
import { DeferredPlacePickerModal } from '@/data/places/PlacePicker';
import { createPlacesSessionToken, type PickedPlace } from '@/data/places/places';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { FieldError } from '@/ui/fields/FieldError';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Radius, Space } from '@/ui/tokens';

import { canAddPlace } from './meetup-places';

function PlaceRow({ place, onRemove }: { place: PickedPlace; onRemove: () => void }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <View
      style={{
        ...Layout.row2,
        gap: Space.md,
        minHeight: Control.lg,
        paddingHorizontal: Space.md,
        paddingVertical: Space.sm,
        borderRadius: Radius.md,
        backgroundColor: theme.backgroundElement,
      }}
    >
      <Icon name="location" color={theme.tint} />
      <View style={Layout.textColumn}>
        <Text rung="bodySmallStrong" scale="form">
          {place.name}
        </Text>
        {!!place.address && (
          <Text rung="caption" weight="plain" color="textSecondary" scale="form">
            {place.address}
          </Text>
        )}
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={translate('listing.delivery.removePlace', { name: place.name })}
        hitSlop={10}
        movesOthers
        onPress={onRemove}
      >
        <Icon name="close-circle" color={theme.textSecondary} />
      </Pressable>
    </View>
  );
}

type MeetupPlacesFieldProps = {
  places: PickedPlace[];
  onChange: (places: PickedPlace[]) => void;
  error?: string;
};

export function MeetupPlacesField({ places, onChange, error }: MeetupPlacesFieldProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const [picker, setPicker] = useState({ isShown: false, token: '' });

  return (
    <View style={{ gap: Space.sm }}>
      {places.map((place, position) => (
        <PlaceRow
          key={`${place.placeId}:${place.lat},${place.lng}`}
          place={place}
          onRemove={() => onChange(places.filter((_, other) => other !== position))}
        />
      ))}
      {places.length >= MAX_MEETUP_PLACES ? (
        <Text rung="caption" weight="plain" color="textSecondary" scale="form">
          {translate('listing.delivery.placeLimit', { count: MAX_MEETUP_PLACES })}
        </Text>
      ) : (
        <Pressable
          accessibilityRole="button"
          onPress={() => setPicker({ isShown: true, token: createPlacesSessionToken() })}
          style={{
            ...Layout.row2,
            justifyContent: 'center',
            minHeight: Control.md,
            paddingHorizontal: Space.md,
            borderWidth: 1.5,
            borderStyle: 'dashed',
            borderRadius: Radius.md,
            borderColor: error ? theme.danger : theme.borderHover,
          }}
        >
          <Icon name="add" color={theme.accentOnChrome} />
          <Text rung="bodySmallStrong" color="accentOnChrome" scale="form">
            {translate(`listing.delivery.${places.length > 0 ? 'addAnotherPlace' : 'addPlace'}`)}
          </Text>
        </Pressable>
      )}
      <FieldError message={error} />
      <DeferredPlacePickerModal
        visible={picker.isShown}
        sessionToken={picker.token}
        title={translate('listing.meetupPlace')}
        placeholder={translate('listing.searchMeetupPlace')}
        placeholderTextColor={theme.textPlaceholder}
        allowNearbyPlaces
        nearbyIntent="safe_meetup"
        onClose={() => setPicker({ ...picker, isShown: false })}
        onSelect={(place) => {
          if (canAddPlace(places, place)) onChange([...places, place]);
        }}
      />
    </View>
  );
}
