import { useState } from 'react';
import { View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { useFocus } from '@/ui/device';
import {
  FIELD_INPUT_RESET,
  FieldFrame,
  SINGLE_LINE_INPUT_FRAME,
  SingleLineInput,
} from '@/ui/fields/FieldFrame';
import { ServerError } from '@/ui/fields/ServerError';
import { ToggleField } from '@/ui/fields/ToggleField';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Space, Type } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { cutText } from '../cut-text';
import { SAVED_SEARCH_LABEL_MAX, savedSearchErrorKey } from './model';

type LabelFieldProps = { value: string; onChange: (text: string) => void; onSubmit: () => void };

function LabelField({ value, onChange, onSubmit }: LabelFieldProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { isFocused, focusProps } = useFocus();
  return (
    <FieldFrame focused={isFocused} style={{ backgroundColor: theme.backgroundElement }}>
      <SingleLineInput
        {...focusProps}
        autoFocus
        value={value}
        onChangeText={onChange}
        onSubmitEditing={onSubmit}
        returnKeyType="done"
        maxLength={SAVED_SEARCH_LABEL_MAX}
        placeholder={translate('search.saved.labelPlaceholder')}
        placeholderTextColor={theme.textSecondary}
        selectionColor={theme.tint}
        containerStyle={SINGLE_LINE_INPUT_FRAME}
        style={[FIELD_INPUT_RESET, Type.body, { color: theme.text }]}
      />
    </FieldFrame>
  );
}

type SaveSearchFormProps = {
  summary: string;
  suggestedLabel: string;
  isSaved: boolean;
  isSaving: boolean;
  save: (label: string, notify: boolean) => Promise<unknown>;
  onClose: () => void;
};

/** Lives as long as its sheet is up, so every opening starts from the suggestion. */
export function SaveSearchForm({
  summary,
  suggestedLabel,
  isSaved,
  isSaving,
  save,
  onClose,
}: SaveSearchFormProps) {
  const { translate } = useTranslate();
  const [label, setLabel] = useState(cutText(suggestedLabel, SAVED_SEARCH_LABEL_MAX));
  const [notify, setNotify] = useState(true);
  const failure = useFailure({ hasArrived: isSaved });
  const oneAtATime = useOneAtATime();

  async function submit() {
    const isDone = await failure.attempt(() => save(label, notify), savedSearchErrorKey);
    if (isDone) onClose();
  }
  const submitOnce = () => isSaving || oneAtATime(submit);

  return (
    <View style={{ gap: Space.md }}>
      <Text rung="bodySmall" color="textSecondary" numberOfLines={3}>
        {summary}
      </Text>
      <LabelField value={label} onChange={setLabel} onSubmit={submitOnce} />
      <View>
        <ToggleField
          variant="bare"
          label={translate('search.saved.notifyLabel')}
          value={notify}
          onValueChange={setNotify}
        />
        <Text rung="label" weight="plain" color="textSecondary" leading={1.4}>
          {translate('search.saved.notifyHint')}
        </Text>
      </View>
      <ServerError message={failure.message} />
      <View style={[Layout.row2, { marginTop: Space.sm }]}>
        <Button
          variant="secondary"
          title={translate('common.cancel')}
          onPress={onClose}
          style={{ flex: 1 }}
        />
        <Button
          title={translate('common.save')}
          loading={isSaving}
          onPress={submitOnce}
          style={{ flex: 1 }}
        />
      </View>
    </View>
  );
}
