import type { ReactNode } from 'react';
import { Text as PlatformText, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { Icon, type IconName } from '../controls/Icon';
import { PlainPressable } from '../controls/PlainPressable';
import { Text } from '../controls/Text';
import { useFocus } from '../device';
import { SheetList } from '../overlays/SheetList';
import { spoken } from '../spoken';
import { useTheme } from '../theme';
import { Control, Layout, Radius, rung, Space, UpperCaption } from '../tokens';
import {
  FIELD_INPUT_RESET,
  FieldFrame,
  SINGLE_LINE_INPUT_FRAME,
  SingleLineInput,
} from './FieldFrame';

export type SelectOptionId = number | string;

type SelectOption<Id extends SelectOptionId = SelectOptionId> = {
  id: Id;
  label: string;
  sublabel?: string;
  icon?: IconName;
  /** When present, decides alone whether the row is marked. */
  selected?: boolean;
};

export type SelectOptionsListProps<Id extends SelectOptionId = SelectOptionId> = {
  options: SelectOption<Id>[];
  value?: Id | null;
  onSelect: (id: Id, label: string) => void;
  searchable?: boolean;
  searchValue?: string;
  onSearchChange?: (text: string) => void;
  searchPlaceholder?: string;
  /** Stands in place of the rows when a search finds none. */
  noMatches?: string;
  pinnedOptions?: SelectOption<Id>[];
  pinnedLabel?: string;
  pinnedIcon?: IconName;
  pinnedBadge?: string;
  optionsLabel?: string;
  /** Stands below the rows for others that are still on their way. */
  missing?: ReactNode;
};

type OptionRowProps = {
  option: SelectOption;
  isSelected: boolean;
  isPinned?: boolean;
  onPress: () => void;
};

function OptionRow({ option, isSelected, isPinned = false, onPress }: OptionRowProps) {
  const theme = useTheme();
  const pressedFill = isPinned ? theme.backgroundSelected : theme.backgroundElement;

  return (
    <PlainPressable
      // Another list may take the place of this one.
      movesOthers
      accessibilityRole="button"
      accessibilityLabel={spoken(option.label, option.sublabel)}
      accessibilityState={{ selected: isSelected }}
      aria-current={isSelected}
      testID={`select-option-${option.id}`}
      onPress={onPress}
      style={({ pressed }) => ({
        ...Layout.rowBetween,
        gap: Space.sm,
        // The mark of the chosen one is higher than a line of text.
        minHeight: Control.md,
        paddingVertical: Space.md,
        paddingHorizontal: Space.sm,
        borderRadius: Radius.sm,
        // Keeps the browser's focus ring inside the list, which clips it.
        outlineOffset: -2,
        backgroundColor: isSelected ? theme.tintSoft : pressed ? pressedFill : 'transparent',
      })}
    >
      <View style={{ ...Layout.row2, gap: Space.md, flex: 1, minWidth: 0 }}>
        {option.icon && (
          <Icon
            name={option.icon}
            size="sm"
            color={isSelected ? theme.onTintSoft : theme.textSecondary}
          />
        )}
        <Text
          scale="form"
          color={isSelected ? 'onTintSoft' : 'text'}
          style={[rung('bodyLarge', isSelected ? 'bold' : 'plain'), { flex: 1 }]}
        >
          {option.label}
        </Text>
      </View>
      {!!option.sublabel && (
        <Text rung="label" weight="plain" color="textSecondary">
          {option.sublabel}
        </Text>
      )}
      {isSelected && <Icon name="checkmark-circle" color={theme.onTintSoft} />}
    </PlainPressable>
  );
}

function SearchBox({
  value,
  onChange,
  placeholder,
}: {
  value?: string;
  onChange?: (text: string) => void;
  placeholder?: string;
}) {
  const theme = useTheme();
  const { isFocused, focusProps } = useFocus();
  return (
    <FieldFrame
      height={Control.md}
      focused={isFocused}
      style={{ backgroundColor: theme.backgroundElement }}
    >
      <SingleLineInput
        {...focusProps}
        value={value}
        onChangeText={onChange}
        placeholder={placeholder}
        placeholderTextColor={theme.textSecondary}
        selectionColor={theme.tint}
        autoCapitalize="none"
        containerStyle={SINGLE_LINE_INPUT_FRAME}
        style={[FIELD_INPUT_RESET, rung('bodyLarge', 'plain'), { color: theme.text }]}
      />
    </FieldFrame>
  );
}

function PinnedTitle({ label, icon, badge }: { label: string; icon?: IconName; badge?: string }) {
  const theme = useTheme();
  return (
    <View style={{ ...Layout.row2, paddingHorizontal: Space.sm, paddingBottom: Space.xs }}>
      {icon && <Icon name={icon} size="sm" color={theme.textSecondary} />}
      <PlatformText style={{ ...UpperCaption, flex: 1, color: theme.textSecondary }}>
        {label}
      </PlatformText>
      {!!badge && (
        <View
          style={{
            paddingHorizontal: Space.sm,
            paddingVertical: Space.xs,
            borderRadius: Radius.pill,
            backgroundColor: theme.tintSoft,
          }}
        >
          <PlatformText style={{ ...rung('nano', 'heavy'), color: theme.onTintSoft }}>
            {badge}
          </PlatformText>
        </View>
      )}
    </View>
  );
}

/** The rows of a choice. Searching belongs to the owner, who passes in only the options that match. */
export function SelectOptionsList<Id extends SelectOptionId>({
  options,
  value,
  onSelect,
  searchable = false,
  searchValue,
  onSearchChange,
  searchPlaceholder,
  noMatches,
  pinnedOptions = [],
  pinnedLabel,
  pinnedIcon,
  pinnedBadge,
  optionsLabel,
  missing,
}: SelectOptionsListProps<Id>) {
  const theme = useTheme();

  function row(option: SelectOption<Id>, isPinned = false) {
    return (
      <OptionRow
        key={String(option.id)}
        option={option}
        isPinned={isPinned}
        isSelected={option.selected ?? option.id === value}
        onPress={() => onSelect(option.id, option.label)}
      />
    );
  }

  const header = pinnedOptions.length > 0 && (
    <View style={{ gap: Space.sm, paddingBottom: Space.xs }}>
      <View
        style={{
          gap: Space.hair,
          padding: Space.sm,
          borderWidth: 1,
          borderColor: theme.border,
          borderRadius: Radius.md,
          backgroundColor: theme.backgroundElement,
        }}
      >
        {!!pinnedLabel && <PinnedTitle label={pinnedLabel} icon={pinnedIcon} badge={pinnedBadge} />}
        {pinnedOptions.map((option) => row(option, true))}
      </View>
      {!!optionsLabel && (
        <PlatformText
          style={{
            ...UpperCaption,
            color: theme.textSecondary,
            paddingHorizontal: Space.sm,
            paddingBottom: Space.xs,
          }}
        >
          {optionsLabel}
        </PlatformText>
      )}
    </View>
  );

  return (
    <>
      {searchable && (
        <SearchBox value={searchValue} onChange={onSearchChange} placeholder={searchPlaceholder} />
      )}
      <SheetList>
        {({ style, ...listProps }) => (
          <Animated.FlatList
            {...listProps}
            data={options}
            keyExtractor={(option) => String(option.id)}
            renderItem={({ item }) => row(item)}
            ListHeaderComponent={header || null}
            ListEmptyComponent={
              searchValue && noMatches && !missing ? (
                <Text
                  role="status"
                  color="textSecondary"
                  style={{ padding: Space.xl, textAlign: 'center' }}
                >
                  {noMatches}
                </Text>
              ) : null
            }
            ListFooterComponent={missing ? <>{missing}</> : null}
            style={[{ flexShrink: 1 }, style]}
          />
        )}
      </SheetList>
    </>
  );
}
