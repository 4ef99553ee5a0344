import { useEffect, useState } from 'react';
import { View } from 'react-native';

import type { CategorySuggestion } from '@/data/listings/ai';
import { useTaxonomyName } from '@/data/taxonomy';
import { Divider } from '@/ui/controls/Divider';
import { Icon } from '@/ui/controls/Icon';
import { Text } from '@/ui/controls/Text';
import { FieldError } from '@/ui/fields/FieldError';
import { FormSection } from '@/ui/fields/FormSection';
import { RowTrigger } from '@/ui/fields/SelectField';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Space } from '@/ui/tokens';

import type { AnalysisPhase } from '../compose/analysis';
import { useIsSectionInvalid, useListingForm } from '../form/form-context';
import { GhostLine } from '../form/GhostLine';
import { BrandFields } from './BrandFields';
import { CategorySheets } from './CategorySheets';
import { ConditionField } from './ConditionField';
import { useIsServiceCategory } from './form-actions';
import { SuggestionChips } from './SuggestionChips';
import { useCategorySelection } from './useCategorySelection';

type ListingDetailsCardProps = {
  mode: 'panel' | 'quiet';
  phase?: AnalysisPhase;
  suggestions: CategorySuggestion[];
};

function SuggestedPath({ path }: { path: string }) {
  const { tint } = useTheme();
  return (
    <Text testID="suggested-path" scale="form" style={{ textAlign: 'right' }}>
      <Icon name="sparkles" size="xs" color={tint} /> {path}
    </Text>
  );
}

/** Category, brand and condition. */
export function ListingDetailsCard({ mode, phase = 'idle', suggestions }: ListingDetailsCardProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const nameOf = useTaxonomyName();
  const form = useListingForm();
  const isInvalid = useIsSectionInvalid('details');
  const isService = useIsServiceCategory();
  const selection = useCategorySelection(suggestions);
  const { path, subcategoryId, selectedSubcategory } = selection;
  const [openRequest, setOpenRequest] = useState(0);
  const openSheet = () => setOpenRequest(openRequest + 1);

  useEffect(() => {
    if (selectedSubcategory) form.set({ item_type_required: !selectedSubcategory.is_selectable });
  }, [form, selectedSubcategory]);

  // A service that was chosen before its kind was known would ask for a condition that isn't shown.
  useEffect(() => {
    if (isService && !form.values().condition) form.set({ condition: 'new' });
  }, [form, isService]);

  const shownPhase = mode === 'panel' ? phase : undefined;
  const isIdentifying = shownPhase === 'loading';
  const [best] = phase === 'done' ? suggestions : [];
  const status =
    phase === 'loading'
      ? translate('listing.ai.analyzing')
      : best && translate('listing.ai.suggested', { name: nameOf(best) });
  const suggestedPath = path && suggestions.some(selection.isChosen) && (
    <SuggestedPath path={path} />
  );

  return (
    <FormSection title={translate('listing.details')} invalid={isInvalid}>
      <View role="group" aria-live="polite" aria-label={status}>
        <RowTrigger
          label={translate('listing.category')}
          text={isIdentifying ? undefined : path || translate('listing.selectCategory')}
          textColor={path ? theme.text : theme.textPlaceholder}
          valueSlot={isIdentifying ? <GhostLine /> : suggestedPath}
          onPress={openSheet}
        />
        {shownPhase === 'idle' && (
          <Text
            rung="caption"
            weight="plain"
            color="textSecondary"
            scale="form"
            style={{ paddingBottom: Space.md }}
          >
            {translate('listing.ai.idleHint')}
          </Text>
        )}
        {shownPhase === 'done' && best && (
          <SuggestionChips
            suggestions={suggestions}
            selectedSubcategoryId={subcategoryId}
            selectedItemTypeId={selection.itemTypeId}
            onOther={openSheet}
          />
        )}
        <FieldError message={selection.firstError} />
      </View>
      <CategorySheets suggestions={suggestions} categoryOpenRequest={openRequest} />
      {!isService && (
        <>
          {subcategoryId !== undefined && (
            <>
              <Divider />
              <BrandFields subcategoryId={subcategoryId} />
            </>
          )}
          <Divider />
          <ConditionField />
        </>
      )}
    </FormSection>
  );
}
