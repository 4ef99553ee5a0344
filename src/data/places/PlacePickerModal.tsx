import { View, type ColorValue } from 'react-native';
import Animated from 'react-native-reanimated';

import { ActionRow, NoRows, PickerRow, ROW_BLEED } from '@/data/location/PickerRows';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';
import { SheetList } from '@/ui/overlays/SheetList';
import { useTheme } from '@/ui/theme';
import { Space } from '@/ui/tokens';

import type { NearbyIntent, PickedPlace, PlaceSuggestion } from './places';
import { PlaceSearchBar } from './PlaceSearchBar';
import { usePlaceSearch } from './usePlaceSearch';

// The same with and without rows, so that the field doesn't jump while somebody types.
const SEARCH_HEIGHT = 420;

export type PlacePickerProps = {
  visible: boolean;
  /** A new one for each opening. */
  sessionToken: string;
  title: string;
  placeholder: string;
  placeholderTextColor?: ColorValue;
  allowCurrentLocation?: boolean;
  allowNearbyPlaces?: boolean;
  nearbyIntent?: NearbyIntent;
  onClose: () => void;
  onSelect: (place: PickedPlace) => void;
};

const NEARBY = {
  any: { icon: 'map-outline', text: 'places.nearby', loading: 'places.nearbyLoading' },
  safe_meetup: {
    icon: 'shield-checkmark-outline',
    text: 'guidance.places.safeNearby',
    loading: 'guidance.places.safeNearbyLoading',
  },
} as const satisfies Record<NearbyIntent, { icon: IconName; text: TextKey; loading: TextKey }>;

function PlaceRow({ place, onPress }: { place: PlaceSuggestion; onPress: () => void }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { name, category, address } = place;
  const kind = category && translate(`guidance.safePlaces.category.${category}`);
  const details = [kind, address].filter(Boolean).join(' · ');
  const pin = <Icon name="location-outline" color={theme.textSecondary} />;
  return <PickerRow isStrong title={name} subtitle={details} leading={pin} onPress={onPress} />;
}

/** Finds a place by name, near the device, or takes the device's own position. */
export function PlacePickerModal({
  visible,
  sessionToken,
  title,
  placeholder,
  placeholderTextColor,
  allowCurrentLocation = false,
  allowNearbyPlaces = false,
  nearbyIntent = 'any',
  onClose,
  onSelect,
  onDismiss,
}: PlacePickerProps & { onDismiss?: () => void }) {
  const { translate } = useTranslate();
  const search = usePlaceSearch({
    isOpen: visible,
    sessionToken,
    nearbyIntent,
    onPick(place) {
      onSelect(place);
      close();
    },
  });
  const nearby = NEARBY[nearbyIntent];
  const isSearchingNearby = search.activity === 'nearby';
  const nearbyWaiting = search.isBusy ? 'heldBack' : 'idle';

  function close() {
    search.reset();
    onClose();
  }

  return (
    <Sheet
      visible={visible}
      onClose={close}
      onDismiss={onDismiss}
      title={title}
      size="tall"
      avoidKeyboard
    >
      {(allowCurrentLocation || allowNearbyPlaces) && (
        <View style={[ROW_BLEED, { marginVertical: -Space.xs }]}>
          {allowCurrentLocation && (
            <ActionRow
              icon="navigate-outline"
              title={translate(search.isLocating ? 'location.detecting' : 'location.useMyLocation')}
              status={search.isLocating ? 'busy' : 'idle'}
              onPress={() => void search.chooseCurrentPosition()}
            />
          )}
          {allowNearbyPlaces && (
            <ActionRow
              icon={nearby.icon}
              title={translate(isSearchingNearby ? nearby.loading : nearby.text)}
              status={isSearchingNearby ? 'busy' : nearbyWaiting}
              onPress={search.searchNearby}
            />
          )}
        </View>
      )}
      <View style={{ height: SEARCH_HEIGHT, flexShrink: 1, gap: Space.sm }}>
        <PlaceSearchBar
          query={search.query}
          placeholder={placeholder}
          placeholderTextColor={placeholderTextColor}
          isSearching={search.activity === 'searching' || search.activity === 'choosing'}
          canSearch={search.canSearch}
          onEdit={search.edit}
          onSearch={search.search}
        />
        <ServerError message={search.error && translate(search.error)} />
        <SheetList>
          {({ style, ...listProps }) => (
            <Animated.FlatList
              {...listProps}
              data={search.rows}
              keyExtractor={(place) => place.placeId}
              renderItem={({ item }) => (
                <PlaceRow place={item} onPress={() => search.choose(item)} />
              )}
              ListEmptyComponent={
                search.isEmpty ? <NoRows text={translate('places.empty')} /> : null
              }
              style={[ROW_BLEED, style]}
            />
          )}
        </SheetList>
      </View>
    </Sheet>
  );
}
