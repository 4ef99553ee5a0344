import { type ColorValue } from 'react-native';

import { PickerSearchField } from '@/data/location/PickerSearchField';
import { Icon } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { IconSize, Space } from '@/ui/tokens';

type PlaceSearchBarProps = {
  query: string;
  placeholder: string;
  placeholderTextColor?: ColorValue;
  isSearching: boolean;
  canSearch: boolean;
  onEdit: (text: string) => void;
  onSearch: () => void;
};

export function PlaceSearchBar(props: PlaceSearchBarProps) {
  const { query, placeholder, placeholderTextColor, isSearching, canSearch } = props;
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <PickerSearchField
      value={query}
      onChangeText={props.onEdit}
      onSubmitEditing={props.onSearch}
      placeholder={placeholder}
      placeholderTextColor={placeholderTextColor}
      returnKeyType="search"
      submitBehavior="submit"
      leading={<Icon name="search-outline" size="sm" color={theme.textSecondary} />}
      trailing={
        <PlainPressable
          accessibilityRole="button"
          accessibilityLabel={translate('places.search')}
          disabled={!canSearch}
          hitSlop={Space.md}
          onPress={props.onSearch}
          style={({ pressed }) => ({
            alignSelf: 'stretch',
            justifyContent: 'center',
            opacity: canSearch ? (pressed ? 0.7 : 1) : 0.45,
          })}
        >
          {isSearching ? (
            <Loader size={IconSize.md} />
          ) : (
            <Text color="tint" weight="bold">
              {translate('places.search')}
            </Text>
          )}
        </PlainPressable>
      }
    />
  );
}
