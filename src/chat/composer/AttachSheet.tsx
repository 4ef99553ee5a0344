import { useRef } from 'react';
import { Platform, View } from 'react-native';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

const WELL = 40;

export type AttachActions = {
  onPickImages: () => void;
  onTakePhoto: () => void;
  onPickLocation: () => void;
  /** Absent when no offer may be made. */
  onMakeOffer?: () => void;
};

const ROWS = [
  { action: 'onPickImages', icon: 'image-outline', label: 'chats.sendImage' },
  { action: 'onTakePhoto', icon: 'camera-outline', label: 'chats.takePhoto' },
  { action: 'onPickLocation', icon: 'location-outline', label: 'chats.sendLocation' },
  { action: 'onMakeOffer', icon: 'pricetag-outline', label: 'chats.makeOffer' },
] as const satisfies { action: keyof AttachActions; icon: IconName; label: TextKey }[];

type AttachSheetProps = { visible: boolean; actions: AttachActions; onClose: () => void };

export function AttachSheet({ visible, actions, onClose }: AttachSheetProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const afterDismissal = useRef<() => void>(undefined);

  function choose(action?: () => void) {
    onClose();
    // On iOS the system's picker would come up under the sheet; a browser opens it only within a tap.
    if (Platform.OS === 'ios') afterDismissal.current = action;
    else action?.();
  }

  function handleDismiss() {
    afterDismissal.current?.();
    afterDismissal.current = undefined;
  }

  return (
    <Sheet
      visible={visible}
      title={translate('chats.attach')}
      onClose={onClose}
      onDismiss={handleDismiss}
      scrollable
    >
      <View style={{ gap: Space.sm }}>
        {ROWS.filter(({ action }) => actions[action]).map(({ action, icon, label }) => (
          <Pressable
            key={action}
            feedback="surface"
            accessibilityRole="button"
            onPress={() => choose(actions[action])}
            style={{
              ...Layout.row3,
              paddingHorizontal: Space.lg,
              paddingVertical: Space.md,
              borderWidth: 1,
              borderColor: theme.border,
              borderRadius: Radius.md,
              backgroundColor: theme.surface,
            }}
          >
            <View
              style={{
                width: WELL,
                height: WELL,
                alignItems: 'center',
                justifyContent: 'center',
                borderRadius: Radius.pill,
                backgroundColor: theme.tintSoft,
              }}
            >
              <Icon name={icon} color={theme.onTintSoft} />
            </View>
            <Text rung="bodyStrong" style={{ flexShrink: 1 }}>
              {translate(label)}
            </Text>
          </Pressable>
        ))}
      </View>
    </Sheet>
  );
}
