import { useState } from 'react';
import { View } from 'react-native';

import { useConversations } from '@/data/conversations/conversations';
import { otherParty } from '@/data/conversations/records';
import { useShareListingToChat } from '@/data/conversations/share-listing';
import { profileName } from '@/data/format';
import { hasLoadFailed } from '@/data/load-state';
import { useUserId } from '@/data/session';
import { Avatar } from '@/ui/controls/Avatar';
import { useTranslate } from '@/ui/i18n';
import { Skeleton } from '@/ui/states/Skeleton';
import { useOneAtATime } from '@/ui/useOneAtATime';
import type { Status } from '@/ui/usePassingStatus';
import { useTellFailure } from '@/ui/useTellFailure';

import { DISC_SIZE, ShareTarget } from './ShareAction';
import { ShareRail, ShareSection } from './ShareSection';

const MAX_CHATS = 8;

type ChatTargetsProps = {
  listing: { id: string; title: string };
  isOpen: boolean;
  onStatus: (status: Status) => void;
};

/** Keeps the room of late chats: the rows above would move up, and a face come under the finger. */
function ComingTargets() {
  const { translate } = useTranslate();
  return (
    <View aria-hidden>
      <ShareSection title={translate('share.sections.chats')}>
        <ShareRail>
          {['a', 'b', 'c', 'd'].map((key) => (
            <ShareTarget key={key} label={'\u00a0'} disabled onPress={() => {}}>
              <Skeleton width={DISC_SIZE} height={DISC_SIZE} radius="pill" />
            </ShareTarget>
          ))}
        </ShareRail>
      </ShareSection>
    </View>
  );
}

/** Sends a listing into one of the latest chats; nothing for somebody who has none. */
export function ChatTargets({ listing, isOpen, onStatus }: ChatTargetsProps) {
  const { translate } = useTranslate();
  const userId = useUserId();
  const chats = useConversations({ enabled: isOpen });
  const { data: latest } = chats;
  // Sending moves a chat to the front; here they stay where a finger has seen them.
  const [conversations, setConversations] = useState(latest);
  if (!conversations?.length && latest?.length) setConversations(latest);
  const share = useShareListingToChat();
  const oneAtATime = useOneAtATime();
  const tellFailure = useTellFailure();
  if (!userId) return null;
  if (!latest && !hasLoadFailed(chats)) return <ComingTargets />;
  if (!conversations?.length) return null;

  function send(conversationId: string, name: string) {
    return share.mutateAsync({ conversationId, listingId: listing.id, body: listing.title }).then(
      () => onStatus({ text: translate('share.sentToChat', { name }), failed: false }),
      () => {
        const text = translate('share.sendToChatFailed');
        tellFailure(text, () => onStatus({ text, failed: true }));
      },
    );
  }

  return (
    <ShareSection title={translate('share.sections.chats')}>
      <ShareRail>
        {conversations.slice(0, MAX_CHATS).map((conversation) => {
          const { id } = conversation;
          const partner = otherParty(conversation, userId);
          const name = profileName(partner);
          return (
            <ShareTarget
              key={id}
              label={name}
              lines={1}
              disabled={share.isPending}
              onPress={() => oneAtATime(() => send(id, name))}
            >
              <Avatar avatarUrl={partner.avatar_url} name={name} size={DISC_SIZE} />
            </ShareTarget>
          );
        })}
      </ShareRail>
    </ShareSection>
  );
}
