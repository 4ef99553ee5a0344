import type { ReactNode } from 'react';
import { Pressable, ScrollView, View, type StyleProp, type ViewStyle } from 'react-native';

import { Icon } from '../controls/Icon';
import { Text } from '../controls/Text';
import { useTheme } from '../theme';
import { Layout, Radius, Shadows, Space } from '../tokens';
import { ModalWindow } from './ModalWindow';

// Browsers would otherwise stop at backdrop and panel on every round through the rows.
const UNFOCUSABLE = process.env.EXPO_OS === 'web' ? { tabIndex: null as never } : {};

type DropdownMenuProps = {
  visible: boolean;
  onClose: () => void;
  /** In the middle of the window, or hanging below a bar whose lower edge is at `top`. */
  anchor?: 'center' | 'below';
  top?: number;
  label?: string;
  role?: 'menu' | 'dialog';
  scrollable?: boolean;
  testID?: string;
  backdropTestID?: string;
  panelStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

export function DropdownMenu({
  visible,
  onClose,
  anchor = 'center',
  top = 0,
  label,
  role = 'menu',
  scrollable = false,
  testID,
  backdropTestID,
  panelStyle,
  children,
}: DropdownMenuProps) {
  const theme = useTheme();
  const isHanging = anchor === 'below';

  const placement: ViewStyle = isHanging
    ? {
        position: 'absolute',
        top,
        left: 0,
        right: 0,
        borderTopWidth: 0,
        borderBottomLeftRadius: Radius.lg,
        borderBottomRightRadius: Radius.lg,
      }
    : { width: '100%', maxWidth: 320, maxHeight: 420, flexShrink: 1, borderRadius: Radius.md };

  return (
    <ModalWindow
      visible={visible}
      fades
      isClosing={!visible}
      label={label}
      onRequestClose={onClose}
    >
      <Pressable
        {...UNFOCUSABLE}
        accessibilityLabel={label}
        onPress={onClose}
        style={Layout.fill}
        testID={backdropTestID}
      >
        <View
          style={[
            Layout.fill,
            { top: isHanging ? top : 0, backgroundColor: theme.overlay, pointerEvents: 'none' },
          ]}
        />
      </Pressable>
      <View
        pointerEvents="box-none"
        style={[{ flex: 1 }, !isHanging && [Layout.centered, { padding: Space.xl }]]}
      >
        <View
          accessibilityViewIsModal
          accessibilityLabel={label}
          role={role}
          testID={testID}
          style={[
            {
              overflow: 'hidden',
              borderWidth: 1,
              borderColor: theme.border,
              backgroundColor: theme.surface,
              ...Shadows.cardHover,
            },
            placement,
            panelStyle,
          ]}
        >
          {scrollable ? (
            <ScrollView keyboardShouldPersistTaps="handled">{children}</ScrollView>
          ) : (
            children
          )}
        </View>
      </View>
    </ModalWindow>
  );
}

type MenuRowProps = { label: string; selected?: boolean; onPress?: () => void };

export function MenuRow({ label, selected = false, onPress }: MenuRowProps) {
  const theme = useTheme();
  return (
    <Pressable
      accessibilityRole="menuitem"
      accessibilityState={{ selected }}
      onPress={onPress}
      style={({ pressed }) => ({
        ...Layout.row2,
        padding: Space.lg,
        backgroundColor: pressed || selected ? theme.tintSoft : 'transparent',
      })}
    >
      <Text
        rung="bodyStrong"
        color={selected ? 'onTintSoft' : 'text'}
        style={{ flex: 1, minWidth: 0 }}
      >
        {label}
      </Text>
      {selected && <Icon name="checkmark" size="sm" color={theme.onTintSoft} />}
    </Pressable>
  );
}
