import { useState } from 'react';
import { StyleSheet, type StyleProp, type ViewStyle } from 'react-native';

import type { Message } from '@/data/conversations/records';
import { Photo } from '@/data/media/Photo';
import { clamp } from '@/ui/clamp';
import { Pressable } from '@/ui/controls/Pressable';
import { useTranslate } from '@/ui/i18n';
import { Skeleton } from '@/ui/states/Skeleton';
import { useTheme } from '@/ui/theme';
import { Layout } from '@/ui/tokens';

const WIDTH = 240;
// The sender states a photo's size; a sliver would be too long to scroll past, or too thin to tap.
const SHAPE = { tallest: 1 / 3, widest: 5 };

type ImageBubbleProps = {
  writer: string;
  message: Message;
  aspectRatio: number;
  imageUrl?: string | null;
  onOpen?: () => void;
  /** Ends when the address has been renewed, or couldn't be. */
  onError?: () => Promise<unknown>;
  style?: StyleProp<ViewStyle>;
};

/** Keeps to an address for as long as it works: a browser would load the photo anew from the next. */
function useWorkingUrl(latest: string | null | undefined, renew?: () => Promise<unknown>) {
  const [url, setUrl] = useState(latest);
  const [status, setStatus] = useState<'working' | 'renewing' | 'failed'>('working');
  if (latest && latest !== url && (!url || status !== 'working')) {
    setUrl(latest);
    setStatus('working');
  }

  async function handleError() {
    setStatus('renewing');
    await renew?.();
    setStatus((now) => (now === 'renewing' ? 'failed' : now));
  }

  return { url, isRenewing: status === 'renewing', handleError };
}

export function ImageBubble({
  writer,
  message,
  aspectRatio,
  imageUrl,
  onOpen,
  onError,
  style,
}: ImageBubbleProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { url, isRenewing, handleError } = useWorkingUrl(imageUrl, onError);
  // The picked photo stays under the stored one, so that being sent doesn't make it blink.
  const [localUri] = useState(message.localUri);
  const shape = clamp(aspectRatio, SHAPE.tallest, SHAPE.widest);
  const label = translate('chats.imageMessage');
  const placeholder = localUri ? <></> : <Skeleton radius={0} style={Layout.fill} />;

  return (
    <Pressable
      feedback="fade"
      accessibilityRole="button"
      accessibilityLabel={writer + translate('imageViewer.open')}
      disabled={!onOpen || !(url ?? message.localUri)}
      onPress={onOpen}
      style={[
        { width: WIDTH, maxWidth: '100%', aspectRatio: shape, backgroundColor: theme.photoWell },
        { overflow: 'hidden' },
        style,
      ]}
    >
      <Photo
        uri={localUri}
        accessibilityLabel={url ? undefined : label}
        style={StyleSheet.absoluteFill}
      />
      {url ? (
        <Photo
          uri={url}
          cacheKey={message.image_storage_path ?? undefined}
          displayWidth={WIDTH}
          accessibilityLabel={label}
          fallback={isRenewing ? placeholder : undefined}
          onError={() => void handleError()}
          style={StyleSheet.absoluteFill}
        />
      ) : (
        placeholder
      )}
    </Pressable>
  );
}
