import { useRef, useState } from 'react';
import { View, type TextInput } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Icon } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useKeyboardInset } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { IconKey, Layout, Space } from '@/ui/tokens';
import { LEAVE_FOCUS } from '@/ui/touches';

import { AttachSheet, type AttachActions } from './AttachSheet';
import { MessageInput } from './MessageInput';

/** The keys' touch targets reach beyond their discs, which line up with the input. */
const KEY = { margin: (IconKey.discSm - IconKey.target) / 2 };

function ErrorStrip({ error, onDismiss }: { error: string; onDismiss: () => void }) {
  const { tintSoft, danger } = useTheme();
  const { translate } = useTranslate();
  return (
    <View accessibilityRole="alert">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={translate('common.close')}
        accessibilityHint={error}
        onPress={onDismiss}
        style={[
          Layout.row2,
          { paddingHorizontal: Space.lg, paddingVertical: Space.sm, backgroundColor: tintSoft },
        ]}
      >
        <Icon name="alert-circle-outline" size="sm" color={danger} />
        <Text rung="label" weight="plain" color="danger" style={{ flex: 1 }}>
          {error}
        </Text>
        <Icon name="close" size="sm" color={danger} />
      </Pressable>
    </View>
  );
}

type ChatComposerProps = AttachActions & {
  onSend: (text: string) => void;
  error?: string;
  onDismissError: () => void;
  /** The thread stands inside a wider layout, not at the window's edge. */
  embedded: boolean;
};

export function ChatComposer({
  onSend,
  error,
  onDismissError,
  embedded,
  ...actions
}: ChatComposerProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const insets = useSafeAreaInsets();
  const isKeyboardUp = useKeyboardInset() > 0;
  const [text, setText] = useState('');
  const [isAttaching, setIsAttaching] = useState(false);
  const input = useRef<TextInput>(null);
  const message = text.trim();

  function send() {
    if (!message) return;
    setText('');
    onSend(message);
  }

  function sendByButton() {
    send();
    // Without a text the button goes out, and would take a keyboard's focus with it.
    if (process.env.EXPO_OS === 'web' && document.activeElement !== document.body) {
      input.current?.focus();
    }
  }

  return (
    <View>
      {error ? <ErrorStrip error={error} onDismiss={onDismissError} /> : null}
      <View
        style={{
          flexDirection: 'row',
          alignItems: 'flex-end',
          gap: Space.sm,
          paddingHorizontal: Space.lg,
          paddingTop: Space.md,
          paddingBottom: embedded || isKeyboardUp ? Space.md : Math.max(insets.bottom, Space.md),
          borderTopWidth: 1,
          borderTopColor: theme.border,
          backgroundColor: theme.surface,
        }}
      >
        <IconButton
          icon="add"
          size="sm"
          accessibilityLabel={translate('chats.attach')}
          onPress={() => setIsAttaching(true)}
          style={KEY}
        />
        <View style={{ flex: 1 }}>
          <MessageInput ref={input} value={text} onChange={setText} onSubmit={send} />
        </View>
        <View {...LEAVE_FOCUS} style={KEY}>
          <IconButton
            icon="send"
            size="sm"
            tone="accent"
            accessibilityLabel={translate('common.send')}
            disabled={!message}
            onPress={sendByButton}
          />
        </View>
      </View>
      <AttachSheet visible={isAttaching} actions={actions} onClose={() => setIsAttaching(false)} />
    </View>
  );
}
