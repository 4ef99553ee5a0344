import { useRef, useState, type ReactNode } from 'react';
import { Text, View } from 'react-native';

import { Icon } from '../controls/Icon';
import { PlainPressable } from '../controls/PlainPressable';
import { useHover, useIsLargeText } from '../device';
import { Sheet } from '../overlays/Sheet';
import { useTheme } from '../theme';
import { Control, Layout, MaxFontScale, Radius, rung, Space, Type } from '../tokens';
import { FieldError } from './FieldError';
import { FieldFrame } from './FieldFrame';
import {
  SelectOptionsList,
  type SelectOptionId,
  type SelectOptionsListProps,
} from './SelectOptionsList';

export { SelectOptionsList } from './SelectOptionsList';

type SelectFieldProps<Id extends SelectOptionId> = Omit<SelectOptionsListProps<Id>, 'onSelect'> & {
  label: string;
  /** Shown while nothing is chosen; always the sheet's title. */
  placeholder?: string;
  placeholderTextColor?: string;
  onChange: (id: Id) => void;
  error?: string;
  variant?: 'field' | 'row';
  /** Each raise of this counter opens the sheet once, as soon as there are options. */
  openRequest?: number;
  displayValue?: string;
  /** Row trigger only: drawn in place of the value's text. */
  valueSlot?: ReactNode;
  /** Draws only the sheet, which the owner opens through `openRequest`. */
  hideTrigger?: boolean;
  /** Reports the choice when the sheet has left the screen. */
  deferChangeUntilDismissed?: boolean;
  sheetSize?: 'tall' | 'auto';
};

type TriggerProps = {
  label: string;
  text?: string;
  textColor: string;
  onPress: () => void;
};

function FieldTrigger({
  label,
  text,
  textColor,
  onPress,
  isOpen,
  isInvalid,
}: TriggerProps & { isOpen: boolean; isInvalid: boolean }) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  return (
    <>
      <Text style={{ ...Type.labelStrong, color: theme.text }}>{label}</Text>
      <PlainPressable
        {...hoverProps}
        accessibilityRole="button"
        accessibilityLabel={[label, text].filter(Boolean).join(': ')}
        aria-expanded={isOpen}
        onPress={onPress}
        style={{ borderRadius: Radius.md }}
      >
        <FieldFrame
          focused={isOpen}
          hovered={isHovered}
          error={isInvalid}
          trailing={<Icon name="chevron-down" size="sm" color={theme.textSecondary} />}
        >
          <Text
            maxFontSizeMultiplier={MaxFontScale.form}
            style={{ ...Type.body, flex: 1, minWidth: 0, color: textColor }}
          >
            {text}
          </Text>
        </FieldFrame>
      </PlainPressable>
    </>
  );
}

/** The row that opens a choice, also for one that has a sheet of its own. */
export function RowTrigger({
  label,
  text,
  textColor,
  onPress,
  valueSlot,
}: TriggerProps & { valueSlot?: ReactNode }) {
  const theme = useTheme();
  const isValueBelow = useIsLargeText();
  return (
    <PlainPressable
      accessibilityRole="button"
      accessibilityLabel={[label, text].filter(Boolean).join(': ')}
      onPress={onPress}
      style={({ pressed }) => ({
        ...Layout.row2,
        minHeight: Control.lg,
        paddingVertical: Space.sm,
        opacity: pressed ? 0.6 : 1,
      })}
    >
      <View style={isValueBelow ? Layout.textColumn : { ...Layout.row2, flex: 1 }}>
        <Text style={{ ...rung('body', 'semibold'), flexShrink: 1, color: theme.text }}>
          {label}
        </Text>
        {valueSlot ? (
          <View style={!isValueBelow && { flex: 1, alignItems: 'flex-end' }}>{valueSlot}</View>
        ) : (
          <Text
            maxFontSizeMultiplier={MaxFontScale.form}
            style={[
              { ...Type.body, color: textColor },
              !isValueBelow && { flex: 1, textAlign: 'right' },
            ]}
          >
            {text}
          </Text>
        )}
      </View>
      <Icon name="chevron-forward" size="sm" color={theme.textSecondary} />
    </PlainPressable>
  );
}

/** One choice out of a list that opens in a sheet. */
export function SelectField<Id extends SelectOptionId>({
  label,
  placeholder,
  placeholderTextColor,
  onChange,
  error,
  variant = 'field',
  openRequest = 0,
  displayValue,
  valueSlot,
  hideTrigger = false,
  deferChangeUntilDismissed = false,
  sheetSize = 'tall',
  ...list
}: SelectFieldProps<Id>) {
  const theme = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  const [lastChosenLabel, setLastChosenLabel] = useState<string>();
  const [servedRequest, setServedRequest] = useState(0);
  const pendingChange = useRef<Id>(undefined);

  if (openRequest > servedRequest && list.options.length > 0) {
    setServedRequest(openRequest);
    setIsOpen(true);
  }

  function choose(id: Id, chosenLabel: string) {
    setLastChosenLabel(chosenLabel);
    if (deferChangeUntilDismissed) pendingChange.current = id;
    else onChange(id);
    setIsOpen(false);
  }

  function reportPendingChange() {
    const id = pendingChange.current;
    pendingChange.current = undefined;
    if (id !== undefined) onChange(id);
  }

  // A chosen option that a search has filtered out still names itself in the trigger.
  const chosen = list.options.find(({ id }) => id === list.value);
  const isEmptied = list.value === null;
  const valueText = displayValue ?? chosen?.label ?? (isEmptied ? undefined : lastChosenLabel);
  const trigger: TriggerProps = {
    label,
    text: valueText ?? placeholder,
    textColor: valueText === undefined ? (placeholderTextColor ?? theme.textSecondary) : theme.text,
    onPress: () => setIsOpen(true),
  };

  const sheet = (
    <Sheet
      visible={isOpen}
      onClose={() => setIsOpen(false)}
      onDismiss={reportPendingChange}
      title={placeholder}
      // The field must not sink below the keyboard while the rows grow fewer.
      size={list.searchable ? 'full' : sheetSize}
      avoidKeyboard={list.searchable}
      backdropTestID="select-backdrop"
    >
      <SelectOptionsList {...list} onSelect={choose} />
    </Sheet>
  );

  if (hideTrigger) return sheet;
  return (
    <View style={{ gap: variant === 'field' ? Space.sm : 0 }}>
      {variant === 'field' ? (
        <FieldTrigger {...trigger} isOpen={isOpen} isInvalid={Boolean(error)} />
      ) : (
        <RowTrigger {...trigger} valueSlot={valueSlot} />
      )}
      <FieldError message={error} />
      {sheet}
    </View>
  );
}
