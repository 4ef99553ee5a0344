import { useState } from 'react';
import { ScrollView } from 'react-native';

import { LocationButton } from '@/data/location/LocationButton';
import { DeferredPlacePickerModal } from '@/data/places/PlacePicker';
import { createPlacesSessionToken, type PickedPlace } from '@/data/places/places';
import { PresenceStatusText } from '@/data/presence/PresenceStatusText';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { Specimen } from '@/ui/gallery/Specimen';
import { useTranslate } from '@/ui/i18n';
import { Layout, Space } from '@/ui/tokens';

import { PhotoSpecimens } from './PhotoSpecimens';

const MINUTES_SINCE_SEEN = [0, 0.5, 12, 300, 3000, 30_000, 600_000];

function PlaceSpecimen() {
  const { translate } = useTranslate();
  const [opening, setOpening] = useState({ isOpen: false, token: '' });
  const [picked, setPicked] = useState<PickedPlace[]>([]);
  return (
    <Specimen title="DeferredPlacePickerModal" stacked>
      <Button
        variant="secondary"
        title="Pick a place"
        onPress={() => setOpening({ isOpen: true, token: createPlacesSessionToken() })}
      />
      {picked.map(({ name, lat, lng }, position) => (
        <Text key={position} testID="picked-place">{`${name} (${lat}, ${lng})`}</Text>
      ))}
      <DeferredPlacePickerModal
        visible={opening.isOpen}
        sessionToken={opening.token}
        title={translate('location.choose')}
        placeholder={translate('places.searchPlaceholder')}
        allowCurrentLocation
        allowNearbyPlaces
        nearbyIntent="safe_meetup"
        onClose={() => setOpening({ ...opening, isOpen: false })}
        onSelect={(place) => setPicked([...picked, place])}
      />
    </Specimen>
  );
}

function PresenceSpecimen() {
  const [now] = useState(() => Date.now());
  return (
    <Specimen title="PresenceStatusText" stacked>
      {MINUTES_SINCE_SEEN.map((minutes) => {
        const last_seen_at = new Date(now - minutes * 60_000).toISOString();
        const online_until = minutes ? last_seen_at : new Date(now + 60_000).toISOString();
        const presence = { user_id: '', last_seen_at, online_until };
        return <PresenceStatusText key={minutes} presence={presence} now={now} clampLines={1} />;
      })}
    </Specimen>
  );
}

/** Places, photos and presence, for trying them out; searching needs a log-in. */
export function DataPlayground() {
  return (
    <ScrollView contentContainerStyle={[Layout.formPage, { gap: Space.xl }]}>
      <Specimen title="LocationButton">
        <LocationButton />
        <LocationButton variant="inline" />
      </Specimen>
      <PlaceSpecimen />
      <PhotoSpecimens />
      <PresenceSpecimen />
    </ScrollView>
  );
}
