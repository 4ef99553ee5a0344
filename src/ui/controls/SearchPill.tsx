import type { ReactNode } from 'react';
import { Pressable, View, type StyleProp, type ViewStyle } from 'react-native';

import { useFocus, useHover } from '../device';
import {
  FIELD_INPUT_RESET,
  FieldFrame,
  SINGLE_LINE_INPUT_FRAME,
  SingleLineInput,
} from '../fields/FieldFrame';
import { useTranslate } from '../i18n';
import { useTheme } from '../theme';
import { Control, Layout, PressedOpacity, Radius, rung, Shadows, Space, Type } from '../tokens';
import { Icon } from './Icon';
import { Loader } from './Loader';
import { RollingPlaceholder } from './RollingPlaceholder';
import { ClampedText } from './Text';

type CircleState = { isHovered: boolean; isPressed: boolean };

type CircleButtonProps = {
  size: number;
  label: string;
  isBusy?: boolean;
  hitSlop?: number;
  onPress: () => void;
  fill: (state: CircleState) => string;
  dims?: boolean;
  children: (state: CircleState) => ReactNode;
};

function CircleButton({
  size,
  label,
  isBusy = false,
  hitSlop,
  onPress,
  fill,
  dims = true,
  children,
}: CircleButtonProps) {
  const { isHovered, hoverProps } = useHover();
  return (
    <Pressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={isBusy}
      hitSlop={hitSlop}
      // Not disabled while busy: the tap would fall through to the pill around it.
      onPress={(event) => {
        event.stopPropagation();
        if (!isBusy) onPress();
      }}
      style={({ pressed }) => ({
        width: size,
        height: size,
        flexShrink: 0,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: Radius.pill,
        backgroundColor: fill({ isHovered, isPressed: pressed }),
        opacity: dims && pressed ? PressedOpacity.control : 1,
      })}
    >
      {({ pressed }) => children({ isHovered, isPressed: pressed })}
    </Pressable>
  );
}

type SearchPillProps = {
  query?: string;
  placeholder: string;
  /** Rolls in place of the placeholder whenever it changes. */
  displayPlaceholder?: string;
  /** Its presence makes the pill a text input; without it the whole pill is a button. */
  onSubmit?: (query: string) => void;
  onChangeText?: (text: string) => void;
  onPress?: () => void;
  onClear?: () => void;
  onCameraPress?: () => void;
  cameraBusy?: boolean;
  trailingSubmit?: boolean;
  flat?: boolean;
  autoFocus?: boolean;
  height?: number;
  style?: StyleProp<ViewStyle>;
};

function TrailingButtons({
  query = '',
  placeholder,
  onSubmit,
  onClear,
  onCameraPress,
  cameraBusy = false,
  trailingSubmit = false,
}: SearchPillProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <>
      {onCameraPress && (
        <CircleButton
          size={32}
          label={translate('search.byPhoto')}
          isBusy={cameraBusy}
          hitSlop={4}
          onPress={onCameraPress}
          fill={({ isHovered }) => (isHovered ? theme.tintSoft : 'transparent')}
        >
          {() =>
            cameraBusy ? (
              <Loader size={16} color={theme.tint} />
            ) : (
              <Icon name="camera-outline" color={theme.tint} />
            )
          }
        </CircleButton>
      )}
      {onClear && (
        <CircleButton
          size={28}
          label={translate('search.clear')}
          onPress={onClear}
          fill={({ isHovered }) => (isHovered ? theme.border : theme.tintSoft)}
        >
          {({ isHovered }) => (
            <Icon name="close" size="xs" color={isHovered ? theme.tint : theme.textSecondary} />
          )}
        </CircleButton>
      )}
      {trailingSubmit && (
        <CircleButton
          size={36}
          label={placeholder}
          hitSlop={4}
          dims={false}
          onPress={() => onSubmit?.(query)}
          fill={({ isHovered, isPressed }) =>
            isHovered || isPressed ? theme.tintPressed : theme.tint
          }
        >
          {() => <Icon name="search-outline" size="sm" color={theme.onTint} />}
        </CircleButton>
      )}
    </>
  );
}

type PillFrameProps = SearchPillProps & {
  focused?: boolean;
  hovered?: boolean;
  children: ReactNode;
};

function PillFrame({ focused, hovered, style, children, ...pill }: PillFrameProps) {
  const theme = useTheme();
  const { trailingSubmit, flat = false, height = Control.md, onClear, onCameraPress } = pill;
  const paddingRight = trailingSubmit ? 3 : onClear || onCameraPress ? Space.sm : 18;
  return (
    <FieldFrame
      variant="pill"
      flat={flat}
      height={height}
      focused={focused}
      hovered={hovered}
      leading={!trailingSubmit && <Icon name="search-outline" size="sm" color={theme.tint} />}
      trailing={<TrailingButtons {...pill} />}
      style={[
        { paddingLeft: trailingSubmit ? 20 : 18, paddingRight },
        !flat && Shadows.card,
        style,
      ]}
    >
      {children}
    </FieldFrame>
  );
}

function EditablePill({ style, ...pill }: SearchPillProps) {
  const theme = useTheme();
  const { isFocused, focusProps } = useFocus();
  const { query = '', placeholder, displayPlaceholder, onSubmit, onChangeText, autoFocus } = pill;
  return (
    <PillFrame
      {...pill}
      onCameraPress={query ? undefined : pill.onCameraPress}
      focused={isFocused}
      style={style}
    >
      <View style={{ flex: 1, minWidth: 0, alignSelf: 'stretch', overflow: 'hidden' }}>
        {displayPlaceholder && !query && (
          <View style={[Layout.fill, { justifyContent: 'center', pointerEvents: 'none' }]}>
            <RollingPlaceholder
              text={displayPlaceholder}
              style={{ ...Type.bodyStrong, color: theme.textSecondary }}
            />
          </View>
        )}
        <SingleLineInput
          {...focusProps}
          value={query}
          onChangeText={onChangeText}
          onSubmitEditing={() => onSubmit?.(query)}
          placeholder={displayPlaceholder ? '' : placeholder}
          placeholderTextColor={theme.textSecondary}
          accessibilityLabel={placeholder}
          autoCapitalize="none"
          autoFocus={autoFocus}
          returnKeyType="search"
          selectionColor={theme.tint}
          containerStyle={SINGLE_LINE_INPUT_FRAME}
          style={[FIELD_INPUT_RESET, Type.bodyStrong, { color: theme.text }]}
        />
      </View>
    </PillFrame>
  );
}

function PressablePill({ style, ...pill }: SearchPillProps) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  const { query, placeholder, displayPlaceholder, onPress } = pill;
  return (
    <Pressable
      {...hoverProps}
      accessibilityRole="search"
      accessibilityLabel={query || placeholder}
      onPress={onPress}
      style={({ pressed }) => [{ opacity: pressed ? PressedOpacity.control : 1 }, style]}
    >
      <PillFrame {...pill} hovered={isHovered}>
        <View style={{ flex: 1, minWidth: 0, overflow: 'hidden' }}>
          {displayPlaceholder && !query ? (
            <RollingPlaceholder
              text={displayPlaceholder}
              style={{ ...Type.body, color: theme.textSecondary }}
            />
          ) : (
            <ClampedText
              fullText={query || placeholder}
              lines={1}
              style={
                query
                  ? { ...rung('body', 'bold'), color: theme.text }
                  : { ...Type.body, color: theme.textSecondary }
              }
            />
          )}
        </View>
      </PillFrame>
    </Pressable>
  );
}

/** The app's rounded search field: a text input, or a button that opens one. */
export function SearchPill(props: SearchPillProps) {
  return props.onSubmit ? <EditablePill {...props} /> : <PressablePill {...props} />;
}
