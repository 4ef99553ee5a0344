import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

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
import { PlainPressable } from './PlainPressable';
import { RollingPlaceholder } from './RollingPlaceholder';
import { SearchPillButtons } from './SearchPillButtons';
import { ClampedText } from './Text';

const CONTENT: ViewStyle = { flex: 1, minWidth: 0, alignSelf: 'stretch', overflow: 'hidden' };

export type SearchPillProps = {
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
      trailing={<SearchPillButtons {...pill} />}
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
  const hintStyle = { ...Type.bodyStrong, color: theme.textSecondary };
  return (
    <PillFrame
      {...pill}
      onCameraPress={query ? undefined : pill.onCameraPress}
      focused={isFocused}
      style={style}
    >
      <View style={CONTENT}>
        {/* Both placeholders are drawn here: an input that gains or loses its own is built anew and loses the focus. */}
        {!query && (
          <View
            aria-hidden
            style={[Layout.fill, { justifyContent: 'center', pointerEvents: 'none' }]}
          >
            {displayPlaceholder ? (
              <RollingPlaceholder text={displayPlaceholder} style={hintStyle} />
            ) : (
              <ClampedText fullText={placeholder} lines={1} style={hintStyle} />
            )}
          </View>
        )}
        <SingleLineInput
          {...focusProps}
          value={query}
          onChangeText={onChangeText}
          onSubmitEditing={() => onSubmit?.(query)}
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
  const { translate } = useTranslate();
  const { query, placeholder, displayPlaceholder, onPress, onCameraPress, cameraBusy } = pill;
  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="search"
      accessibilityLabel={query || placeholder}
      // A phone's screen reader doesn't look inside a button, so the camera is offered as its action.
      accessibilityActions={
        onCameraPress && !cameraBusy ? [{ name: 'camera', label: translate('search.byPhoto') }] : []
      }
      onAccessibilityAction={({ nativeEvent }) =>
        nativeEvent.actionName === 'camera' && onCameraPress?.()
      }
      onPress={onPress}
      style={({ pressed }) => [
        { borderRadius: Radius.pill, opacity: pressed ? PressedOpacity.control : 1 },
        style,
      ]}
    >
      <PillFrame {...pill} hovered={isHovered}>
        <View style={[CONTENT, { justifyContent: 'center' }]}>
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
    </PlainPressable>
  );
}

/** The app's rounded search field: a text input, or a button that opens one. */
export function SearchPill(props: SearchPillProps) {
  return props.onSubmit ? <EditablePill {...props} /> : <PressablePill {...props} />;
}
