import { Pressable, View, type ColorValue } from 'react-native';
import Animated from 'react-native-reanimated';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { Text } from '@/ui/controls/Text';
import { useFocus } from '@/ui/device';
import {
  FIELD_INPUT_RESET,
  FieldFrame,
  SINGLE_LINE_INPUT_FRAME,
  SingleLineInput,
} from '@/ui/fields/FieldFrame';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';
import { SheetList } from '@/ui/overlays/SheetList';
import { useTheme } from '@/ui/theme';
import { Control, IconSize, Layout, rung, Space, Type } from '@/ui/tokens';

import type { NearbyIntent, PickedPlace, PlaceSuggestion } from './places';
import { usePlaceSearch } from './usePlaceSearch';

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

type ActionRowProps = {
  icon: IconName;
  title: string;
  isBusy: boolean;
  disabled: boolean;
  onPress: () => void;
};

function ActionRow({ icon, title, isBusy, disabled, onPress }: ActionRowProps) {
  const theme = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityState={{ busy: isBusy }}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => ({
        ...Layout.row2,
        gap: Space.md,
        minHeight: Control.md,
        opacity: pressed ? 0.7 : 1,
      })}
    >
      {isBusy ? <Loader size={IconSize.md} /> : <Icon name={icon} color={theme.tint} />}
      <Text weight="semibold">{title}</Text>
    </Pressable>
  );
}

type SearchBarProps = {
  query: string;
  placeholder: string;
  placeholderTextColor?: ColorValue;
  isSearching: boolean;
  canSearch: boolean;
  onEdit: (text: string) => void;
  onSearch: () => void;
};

function SearchBar(props: SearchBarProps) {
  const { query, placeholder, placeholderTextColor, isSearching, canSearch } = props;
  const theme = useTheme();
  const { translate } = useTranslate();
  const { isFocused, focusProps } = useFocus();
  return (
    <FieldFrame
      height={Control.md}
      focused={isFocused}
      leading={<Icon name="search-outline" size="sm" color={theme.textSecondary} />}
      trailing={
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={translate('places.search')}
          disabled={!canSearch}
          hitSlop={Space.md}
          onPress={props.onSearch}
          style={({ pressed }) => ({ opacity: canSearch ? (pressed ? 0.7 : 1) : 0.45 })}
        >
          {isSearching ? (
            <Loader size={IconSize.md} />
          ) : (
            <Text color="tint" weight="bold">
              {translate('places.search')}
            </Text>
          )}
        </Pressable>
      }
    >
      <SingleLineInput
        {...focusProps}
        value={query}
        onChangeText={props.onEdit}
        onSubmitEditing={props.onSearch}
        placeholder={placeholder}
        placeholderTextColor={placeholderTextColor ?? theme.textSecondary}
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="search"
        submitBehavior="submit"
        containerStyle={SINGLE_LINE_INPUT_FRAME}
        style={[FIELD_INPUT_RESET, Type.body, { color: theme.text }]}
      />
    </FieldFrame>
  );
}

function PlaceRow({ place, onPress }: { place: PlaceSuggestion; onPress: () => void }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { name, category, address } = place;
  const kind = category && translate(`guidance.safePlaces.category.${category}`);
  const details = [kind, address].filter(Boolean).join(' · ');
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => ({
        ...Layout.row2,
        gap: Space.md,
        paddingVertical: Space.md,
        opacity: pressed ? 0.7 : 1,
      })}
    >
      <Icon name="location-outline" color={theme.textSecondary} />
      <View style={Layout.textColumn}>
        <Text weight="semibold">{name}</Text>
        {details !== '' && (
          <Text color="textSecondary" style={rung('label', 'plain')}>
            {details}
          </Text>
        )}
      </View>
    </Pressable>
  );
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
      {allowCurrentLocation && (
        <ActionRow
          icon="navigate-outline"
          title={translate(search.isLocating ? 'location.detecting' : 'location.useMyLocation')}
          isBusy={search.isLocating}
          disabled={search.isLocating}
          onPress={() => void search.chooseCurrentPosition()}
        />
      )}
      {allowNearbyPlaces && (
        <ActionRow
          icon={nearby.icon}
          title={translate(isSearchingNearby ? nearby.loading : nearby.text)}
          isBusy={isSearchingNearby}
          disabled={search.isBusy}
          onPress={search.searchNearby}
        />
      )}
      <SearchBar
        query={search.query}
        placeholder={placeholder}
        placeholderTextColor={placeholderTextColor}
        isSearching={search.activity === 'searching' || search.activity === 'choosing'}
        canSearch={search.canSearch}
        onEdit={search.edit}
        onSearch={search.search}
      />
      {search.error && (
        <Text rung="bodySmall" color="danger">
          {translate(search.error)}
        </Text>
      )}
      <SheetList>
        {({ style, ...listProps }) => (
          <Animated.FlatList
            {...listProps}
            data={search.rows}
            keyExtractor={(place) => place.placeId}
            renderItem={({ item }) => <PlaceRow place={item} onPress={() => search.choose(item)} />}
            ListEmptyComponent={
              search.hasSearched && !search.isBusy ? (
                <Text color="textSecondary" style={{ padding: Space.lg, textAlign: 'center' }}>
                  {translate('places.empty')}
                </Text>
              ) : null
            }
            style={[{ flexShrink: 1 }, style]}
          />
        )}
      </SheetList>
    </Sheet>
  );
}
