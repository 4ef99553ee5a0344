import { ChatCard, ChatCardHeader } from '@/chat-cards/ChatCard';
import { ChatCardRow } from '@/chat-cards/ChatCardRow';
import { useTranslate } from '@/ui/i18n';

const EVENTS = {
  delivered: { tone: 'sage', icon: 'cube-outline', title: 'handoff.events.delivered' },
  confirmed: { tone: 'sage', icon: 'checkmark-done-outline', title: 'handoff.events.confirmed' },
  cancelled: { tone: 'muted', icon: 'close-circle-outline', title: 'handoff.events.cancelled' },
} as const;

type HandoffCardProps = {
  event?: string | null;
  mine: boolean;
  writer: string;
  timestamp?: string | null;
};

/** A step of a hand-off, as the thread shows it. */
export function HandoffCard({ event, mine, writer, timestamp }: HandoffCardProps) {
  const { translate } = useTranslate();
  const { tone, icon, title } =
    EVENTS[event === 'confirmed' || event === 'cancelled' ? event : 'delivered'];
  return (
    <ChatCardRow mine={mine} timestamp={timestamp}>
      <ChatCard>
        <ChatCardHeader tone={tone} icon={icon} title={translate(title)} writer={writer} />
      </ChatCard>
    </ChatCardRow>
  );
}
