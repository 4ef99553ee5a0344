import { useDeferredValue } from 'react';
import { useWindowDimensions, View } from 'react-native';

import { Button } from '@/ui/controls/Button';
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
import { Control, Space, Type } from '@/ui/tokens';

import { CityList, type CityListProps } from './CityList';

export type CityPickerListProps = CityListProps & {
  onSearchChange: (text: string) => void;
  isLoading?: boolean;
  isError?: boolean;
  onRetry?: () => void;
};

function SearchField({ text, onChange }: { text: string; onChange: (text: string) => void }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { isFocused, focusProps } = useFocus();
  return (
    <FieldFrame
      height={Control.md}
      focused={isFocused}
      style={{ backgroundColor: theme.backgroundElement }}
    >
      <SingleLineInput
        {...focusProps}
        value={text}
        onChangeText={onChange}
        placeholder={translate('location.searchCity')}
        placeholderTextColor={theme.textSecondary}
        autoCapitalize="none"
        autoCorrect={false}
        containerStyle={SINGLE_LINE_INPUT_FRAME}
        style={[FIELD_INPUT_RESET, Type.body, { color: theme.text }]}
      />
    </FieldFrame>
  );
}

function LoadError({ onRetry }: { onRetry?: () => void }) {
  const { translate } = useTranslate();
  return (
    <View style={{ alignItems: 'center', gap: Space.md, padding: Space.xl }}>
      <Text accessibilityRole="alert" color="textSecondary">
        {translate('common.loadErrorTitle')}
      </Text>
      {onRetry && (
        <Button
          variant="secondary"
          size="sm"
          icon="refresh"
          title={translate('common.retry')}
          onPress={onRetry}
        />
      )}
    </View>
  );
}

/** Cities by search, by size or by state. The caller holds what is searched and browsed. */
export function CityPickerList({
  cities,
  search,
  onSearchChange,
  browsedState,
  onBrowseState,
  selectedId,
  selectingId,
  onSelect,
  isLoading = false,
  isError = false,
  onRetry,
  listHeader,
}: CityPickerListProps) {
  const { height } = useWindowDimensions();
  // The typed letter shows at once; the rows follow in slices that leave room for the next one.
  const searched = useDeferredValue(search);

  function handleSearchChange(text: string) {
    onSearchChange(text);
    if (text.trim()) onBrowseState();
  }

  // As tall as the sheet allows, however few rows there are: the field stays under the finger.
  return (
    <View style={{ height, flexShrink: 1, gap: Space.sm }}>
      <SearchField text={search} onChange={handleSearchChange} />
      {isLoading && <Loader style={{ alignSelf: 'center', margin: Space.xl }} />}
      {!isLoading && isError && <LoadError onRetry={onRetry} />}
      {!isLoading && !isError && (
        <CityList
          cities={cities}
          search={searched}
          browsedState={browsedState}
          onBrowseState={onBrowseState}
          selectedId={selectedId}
          selectingId={selectingId}
          onSelect={onSelect}
          listHeader={listHeader}
        />
      )}
    </View>
  );
}
