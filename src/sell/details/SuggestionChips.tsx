import { View } from 'react-native';

import type { CategorySuggestion } from '@/data/listings/ai';
import { useTaxonomyName } from '@/data/taxonomy';
import { Chip } from '@/ui/controls/Chip';
import { Reveal } from '@/ui/controls/Reveal';
import { useTranslate } from '@/ui/i18n';
import { Layout, Space } from '@/ui/tokens';

import { useListingFormActions } from './form-actions';
import { suggestionKey } from './useCategorySelection';

type SuggestionChipsProps = {
  suggestions: CategorySuggestion[];
  selectedSubcategoryId?: number;
  selectedItemTypeId?: number;
  onOther: () => void;
};

export function SuggestionChips({
  suggestions,
  selectedSubcategoryId: subcategory_id,
  selectedItemTypeId: item_type_id,
  onOther,
}: SuggestionChipsProps) {
  const { translate } = useTranslate();
  const nameOf = useTaxonomyName();
  const { applySuggestion } = useListingFormActions();
  const selectedKey = suggestionKey({ subcategory_id, item_type_id });

  return (
    // A new list makes its entrance anew.
    <View
      key={suggestions.map(suggestionKey).join('-')}
      style={[Layout.wrap2, { paddingBottom: Space.md }]}
    >
      {suggestions.map((suggestion, index) => (
        <Reveal key={index} index={index} testID={`listing-suggestion-${index}`}>
          <Chip
            label={nameOf(suggestion)}
            selected={suggestionKey(suggestion) === selectedKey}
            onPress={() => applySuggestion(suggestion)}
          />
        </Reveal>
      ))}
      <Reveal index={suggestions.length} testID="listing-suggestion-other">
        <Chip label={translate('listing.ai.otherCategory')} onPress={onOther} />
      </Reveal>
    </View>
  );
}
