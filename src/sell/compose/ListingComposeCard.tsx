import { Platform, TextInput, View, type TextStyle } from 'react-native';

import { Divider } from '@/ui/controls/Divider';
import { Text } from '@/ui/controls/Text';
import { FieldError } from '@/ui/fields/FieldError';
import { FIELD_INPUT_RESET, SingleLineInput, singleLineMinHeight } from '@/ui/fields/FieldFrame';
import { FormSection } from '@/ui/fields/FormSection';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { MaxFontScale, Space, Type, TypeWeight } from '@/ui/tokens';

import { useFieldError, useFieldValue, useListingForm } from '../form/form-context';
import { DraftProposal, type DraftProposalProps } from './DraftProposal';

const TITLE_LENGTH = 80;
const TITLE_SIZE = 17;
const DESCRIPTION_LENGTH = 2000;
const IS_WEB = Platform.OS === 'web';

const DESCRIPTION: TextStyle = {
  ...Type.body,
  minHeight: 96,
  lineHeight: 21,
  paddingHorizontal: 0,
  paddingTop: Space.md,
  paddingBottom: Space.xs,
  textAlignVertical: 'top',
};

function useInputLook() {
  const theme = useTheme();
  return {
    maxFontSizeMultiplier: MaxFontScale.form,
    placeholderTextColor: theme.textPlaceholder,
    selectionColor: theme.tint,
  };
}

function TitleField() {
  const { text: color } = useTheme();
  const { translate } = useTranslate();
  const form = useListingForm();
  return (
    <SingleLineInput
      {...useInputLook()}
      accessibilityLabel={translate('listing.title')}
      placeholder={translate('listing.titlePlaceholder')}
      maxLength={TITLE_LENGTH}
      value={useFieldValue('title')}
      onChangeText={(title) => form.set({ title })}
      containerStyle={{ minHeight: singleLineMinHeight(TITLE_SIZE, Space.md) }}
      style={[FIELD_INPUT_RESET, { fontSize: TITLE_SIZE, fontWeight: TypeWeight.semibold, color }]}
    />
  );
}

function DescriptionField() {
  const { text: color } = useTheme();
  const { translate } = useTranslate();
  const form = useListingForm();
  const text = useFieldValue('description');
  return (
    <>
      <View>
        {/* A browser's field doesn't grow with its text: an unseen copy gives it its height. */}
        {IS_WEB && (
          <Text aria-hidden style={[DESCRIPTION, { visibility: 'hidden' } as object]}>
            {`${text} `}
          </Text>
        )}
        <TextInput
          {...useInputLook()}
          multiline
          scrollEnabled={false}
          accessibilityLabel={translate('listing.description')}
          placeholder={translate('listing.descriptionPlaceholder')}
          maxLength={DESCRIPTION_LENGTH}
          value={text}
          onChangeText={(description) => form.set({ description })}
          style={[
            DESCRIPTION,
            { color, outlineStyle: 'solid', outlineWidth: 0 },
            IS_WEB && { position: 'absolute', inset: 0, overflow: 'hidden' },
          ]}
        />
      </View>
      <Text
        rung="caption"
        weight="plain"
        color="textSecondary"
        scale="form"
        style={{ textAlign: 'right', paddingBottom: Space.sm, fontVariant: ['tabular-nums'] }}
      >
        {`${text.length}/${DESCRIPTION_LENGTH}`}
      </Text>
    </>
  );
}

/** Title and description, and under them what the AI proposes. */
export function ListingComposeCard({ draft }: { draft?: DraftProposalProps }) {
  const error = useFieldError('title');
  return (
    <View style={{ gap: Space.sm }}>
      <FormSection invalid={Boolean(error)}>
        <TitleField />
        <Divider />
        <DescriptionField />
        {draft && <DraftProposal {...draft} />}
      </FormSection>
      <FieldError message={error} />
    </View>
  );
}
