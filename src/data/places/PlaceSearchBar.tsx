import { Pressable, type ColorValue } from 'react-native';

import { Icon } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { Text } from '@/ui/controls/Text';
import { useFocus } from '@/ui/device';
import {
  FIELD_INPUT_RESET,
  FieldFrame,
  SINGLE_LINE_INPUT_FRAME,
  SingleLineInput,
} from '@/ui/fields/FieldFrame';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Control, IconSize, Space, Type } from '@/ui/tokens';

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
