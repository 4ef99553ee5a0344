import type { ReactNode } from 'react';
import { ScrollView, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Icon } from '../controls/Icon';
import { PlainPressable } from '../controls/PlainPressable';
import { Text } from '../controls/Text';
import { useKeyboardInset } from '../device';
import { useTheme } from '../theme';
import { Layout, Radius, Shadows, Space } from '../tokens';
import { PASS_THROUGH } from '../touches';
import { Backdrop } from './Backdrop';
import { ModalWindow } from './ModalWindow';

const PLACEMENTS = {
  center: { width: '100%', maxWidth: 320, maxHeight: 420, borderRadius: Radius.md },
  below: {
    borderTopWidth: 0,
    borderBottomLeftRadius: Radius.lg,
    borderBottomRightRadius: Radius.lg,
  },
} as const;

type DropdownMenuProps = {
  visible: boolean;
  onClose: () => void;
  /** In the middle of the window, or hanging below a bar whose lower edge is at `top`. */
  anchor?: 'center' | 'below';
  top?: number;
  label?: string;
  /** Without it, the backdrop has the panel's label. */
  backdropLabel?: string;
  role?: 'menu' | 'dialog';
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
  backdropLabel = label,
  role = 'menu',
  testID,
  backdropTestID,
  panelStyle,
  children,
}: DropdownMenuProps) {
  const theme = useTheme();
  const keyboardInset = useKeyboardInset();
  const { bottom } = useSafeAreaInsets();
  const isHanging = anchor === 'below';

  return (
    <ModalWindow
      fades
      visible={visible}
      label={role === 'menu' ? label : undefined}
      onRequestClose={onClose}
    >
      <Backdrop
        dimsFrom={isHanging ? top : 0}
        label={backdropLabel}
        onPress={onClose}
        testID={backdropTestID}
      />
      <View
        style={[
          visible && PASS_THROUGH,
          { marginBottom: keyboardInset },
          // Android reports the keyboard without the system's buttons below it.
          isHanging
            ? { flex: 1, marginTop: top, paddingBottom: bottom }
            : [Layout.centered, { padding: Space.xl }],
        ]}
      >
        <View
          accessibilityViewIsModal
          accessibilityLabel={label}
          role={role}
          testID={testID}
          style={[
            {
              flexShrink: 1,
              overflow: 'hidden',
              borderWidth: 1,
              borderColor: theme.border,
              backgroundColor: theme.surface,
              ...Shadows.cardHover,
            },
            PLACEMENTS[anchor],
            panelStyle,
          ]}
        >
          {role === 'menu' ? (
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
    <PlainPressable
      accessibilityRole="menuitem"
      accessibilityState={{ selected }}
      aria-current={selected}
      onPress={onPress}
      style={({ pressed }) => ({
        ...Layout.row2,
        padding: Space.lg,
        // Keeps the browser's focus ring inside the panel, which clips its content.
        outlineOffset: -4,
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
    </PlainPressable>
  );
}
