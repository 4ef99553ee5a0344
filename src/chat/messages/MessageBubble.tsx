import { View, type ViewStyle } from 'react-native';

import { CHAT_CARD_MIN_WIDTH } from '@/chat-cards/ChatCard';
import { ChatCardMeta } from '@/chat-cards/ChatCardRow';
import { UnseenWriter } from '@/chat-cards/UnseenWriter';
import type { Message } from '@/data/conversations/records';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

import { ImageBubble } from './ImageBubble';
import { LocationCard } from './LocationCard';
import { SharedListingCard } from './SharedListingCard';

const MAX_BUBBLE_WIDTH = 520;
const PENDING_OPACITY = 0.6;

/** On the narrowest phones a card takes more than a bubble's share of the row. */
const CARD_WIDTH = { minWidth: CHAT_CARD_MIN_WIDTH };
const IS_CARD: Record<string, boolean> = { listing: true, location: true };

export type MessageBubbleProps = {
  message: Message;
  mine: boolean;
  /** The last of its run: it gets the pointed corner and the time. */
  tail: boolean;
  imageUrl?: string | null;
  onRetry: () => void;
  onOpenImage?: () => void;
  onImageError?: () => Promise<unknown>;
};

type ContentProps = MessageBubbleProps & {
  /** Who wrote it, before what it says. */
  writer: string;
};

function Content(props: ContentProps) {
  const { message, mine, tail, imageUrl, onOpenImage, onImageError } = props;
  const writer = process.env.EXPO_OS === 'web' ? '' : props.writer;
  const theme = useTheme();
  const { kind, body, location_lat: lat, location_lng: lng, image_width, image_height } = message;
  const corners: ViewStyle = {
    borderRadius: Radius.lg,
    borderBottomRightRadius: tail && mine ? Space.xs : Radius.lg,
    borderBottomLeftRadius: tail && !mine ? Space.xs : Radius.lg,
  };

  if (kind === 'listing')
    return <SharedListingCard writer={writer} listing={message.shared_listing} />;
  if (kind === 'location' && lat !== null && lng !== null) {
    const name = message.location_label ?? body;
    const location = { name, address: message.location_address, lat, lng };
    return <LocationCard writer={writer} location={location} />;
  }
  if (kind === 'image' && image_width && image_height) {
    return (
      <ImageBubble
        writer={writer}
        message={message}
        aspectRatio={image_width / image_height}
        imageUrl={imageUrl}
        onOpen={onOpenImage}
        onError={onImageError}
        style={corners}
      />
    );
  }
  return (
    <View
      style={[
        corners,
        { maxWidth: MAX_BUBBLE_WIDTH, paddingHorizontal: Space.lg, paddingVertical: Space.md },
        mine
          ? { backgroundColor: theme.tintSoft }
          : { backgroundColor: theme.surface, borderWidth: 1, borderColor: theme.border },
      ]}
    >
      <Text
        testID="message-text"
        accessibilityLabel={writer ? writer + body : undefined}
        style={{ lineHeight: 21 }}
      >
        {body}
      </Text>
    </View>
  );
}

function RetryLine({ onPress }: { onPress: () => void }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <Pressable accessibilityRole="button" hitSlop={Space.lg} onPress={onPress} style={Layout.row1}>
      <Icon name="refresh" size="xs" color={theme.danger} />
      <Text rung="micro" weight="plain" color="danger">
        {translate('common.retry')}
      </Text>
    </Pressable>
  );
}

/** What a person sent, on their side, with how far it got or its time under it. */
export function MessageBubble({
  timestamp,
  ...props
}: ContentProps & { timestamp: string | null }) {
  const { translate } = useTranslate();
  const { kind, localStatus } = props.message;
  const isPending = localStatus === 'pending';
  const meta = isPending ? translate('chats.sending') : timestamp;

  return (
    <View style={{ gap: Space.xs, alignItems: props.mine ? 'flex-end' : 'flex-start' }}>
      <View
        style={[
          { maxWidth: '76%', opacity: isPending ? PENDING_OPACITY : 1 },
          IS_CARD[kind] && CARD_WIDTH,
        ]}
      >
        <UnseenWriter writer={props.writer} />
        <Content {...props} />
      </View>
      {localStatus === 'failed' ? (
        <RetryLine onPress={props.onRetry} />
      ) : (
        meta && <ChatCardMeta label={meta} />
      )}
    </View>
  );
}
