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

import { cutText } from '../cut-text';
import { SAVED_SEARCH_LABEL_MAX } from './model';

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
  isSaving: boolean;
  error?: string;
  onCancel: () => void;
  onSave: (label: string, notify: boolean) => void;
};

/** Lives as long as its sheet is up, so every opening starts from the suggestion. */
export function SaveSearchForm({
  summary,
  suggestedLabel,
  isSaving,
  error,
  onCancel,
  onSave,
}: SaveSearchFormProps) {
  const { translate } = useTranslate();
  const [label, setLabel] = useState(cutText(suggestedLabel, SAVED_SEARCH_LABEL_MAX));
  const [notify, setNotify] = useState(true);

  const save = () => onSave(label, notify);

  return (
    <View style={{ gap: Space.md }}>
      <Text rung="bodySmall" color="textSecondary" numberOfLines={3}>
        {summary}
      </Text>
      <LabelField value={label} onChange={setLabel} onSubmit={save} />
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
      <ServerError message={error} />
      <View style={[Layout.row2, { marginTop: Space.sm }]}>
        <Button
          variant="secondary"
          title={translate('common.cancel')}
          onPress={onCancel}
          style={{ flex: 1 }}
        />
        <Button
          title={translate('common.save')}
          loading={isSaving}
          onPress={save}
          style={{ flex: 1 }}
        />
      </View>
    </View>
  );
}
