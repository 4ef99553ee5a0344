import { useId, useState, type Ref } from 'react';
import { Text, TextInput, View, type TextInputProps } from 'react-native';

import { Icon } from '../controls/Icon';
import { PlainPressable } from '../controls/PlainPressable';
import { useFocus, useHover } from '../device';
import { useTranslate } from '../i18n';
import { useTheme } from '../theme';
import { MaxFontScale, rung, Space, Type } from '../tokens';
import { LEAVE_FOCUS } from '../touches';
import { FieldError } from './FieldError';
import {
  FIELD_INPUT_RESET,
  FieldFrame,
  SINGLE_LINE_INPUT_FRAME,
  SingleLineInput,
} from './FieldFrame';

const LINE_HEIGHT = 20;
const VERTICAL_INSET = 14;

function RevealButton({ isRevealed, onPress }: { isRevealed: boolean; onPress: () => void }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <PlainPressable
      {...LEAVE_FOCUS}
      accessibilityRole="button"
      accessibilityLabel={translate(isRevealed ? 'common.hidePassword' : 'common.showPassword')}
      hitSlop={8}
      onPress={onPress}
      style={{ paddingHorizontal: Space.hair, alignSelf: 'center' }}
    >
      <Icon name={isRevealed ? 'eye-off-outline' : 'eye-outline'} color={theme.textSecondary} />
    </PlainPressable>
  );
}

type TextFieldProps = TextInputProps & {
  ref?: Ref<TextInput>;
  label: string;
  error?: string;
  /** A line under the field while there is no error. */
  hint?: string;
};

export function TextField({
  label,
  error,
  hint,
  secureTextEntry = false,
  multiline = false,
  numberOfLines = 3,
  onFocus,
  onBlur,
  style,
  ...input
}: TextFieldProps) {
  const theme = useTheme();
  const [isRevealed, setIsRevealed] = useState(false);
  const { isHovered, hoverProps } = useHover();
  const { isFocused, focusProps } = useFocus();
  const noteId = useId();

  const inputProps: TextInputProps = {
    placeholderTextColor: theme.textSecondary,
    selectionColor: theme.tint,
    accessibilityLabel: label,
    accessibilityHint: error || hint,
    ...((error || hint) && { 'aria-describedby': noteId, 'aria-invalid': Boolean(error) }),
    onPointerEnter: hoverProps.onHoverIn,
    onPointerLeave: hoverProps.onHoverOut,
    ...input,
    onFocus: (event) => {
      focusProps.onFocus();
      onFocus?.(event);
    },
    onBlur: (event) => {
      focusProps.onBlur();
      onBlur?.(event);
    },
  };

  let labelColor = isFocused ? theme.tint : theme.text;
  if (error) labelColor = theme.danger;

  return (
    <View style={{ gap: Space.sm }}>
      <Text
        maxFontSizeMultiplier={MaxFontScale.form}
        style={{ ...Type.labelStrong, color: labelColor }}
      >
        {label}
      </Text>
      <FieldFrame
        focused={isFocused}
        error={Boolean(error)}
        hovered={isHovered}
        align={multiline ? 'stretch' : 'center'}
        height={
          multiline
            ? LINE_HEIGHT * numberOfLines * MaxFontScale.form + 2 * VERTICAL_INSET
            : undefined
        }
        trailing={
          secureTextEntry && (
            <RevealButton isRevealed={isRevealed} onPress={() => setIsRevealed(!isRevealed)} />
          )
        }
      >
        {multiline ? (
          <TextInput
            {...inputProps}
            multiline
            maxFontSizeMultiplier={MaxFontScale.form}
            style={[
              {
                ...Type.body,
                flexGrow: 1,
                flexShrink: 1,
                minWidth: 0,
                alignSelf: 'stretch',
                lineHeight: LINE_HEIGHT,
                paddingHorizontal: 0,
                paddingVertical: VERTICAL_INSET,
                textAlignVertical: 'top',
                outlineStyle: 'solid',
                outlineWidth: 0,
                color: theme.text,
              },
              style,
            ]}
          />
        ) : (
          <SingleLineInput
            {...inputProps}
            secureTextEntry={secureTextEntry && !isRevealed}
            containerStyle={SINGLE_LINE_INPUT_FRAME}
            style={[FIELD_INPUT_RESET, Type.body, { color: theme.text }, style]}
          />
        )}
      </FieldFrame>
      {error ? (
        <FieldError id={noteId} message={error} />
      ) : (
        !!hint && (
          <Text
            id={noteId}
            maxFontSizeMultiplier={MaxFontScale.form}
            style={{ ...rung('caption', 'medium'), color: theme.textSecondary }}
          >
            {hint}
          </Text>
        )
      )}
    </View>
  );
}
