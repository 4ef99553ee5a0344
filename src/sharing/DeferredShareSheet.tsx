import { useState } from 'react';

import { useConversations } from '@/data/conversations/conversations';
import { hasLoadFailed } from '@/data/load-state';
import { useUserId } from '@/data/session';
import { useDebounced } from '@/ui/device';
import { useSheetPresence } from '@/ui/overlays/Sheet';
import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';

import type { ShareSheetProps } from './share-subject';

const loadSheet = () => import('./ShareSheet');

const PATIENCE_MS = 300;

/** The chats that the sheet offers. It keeps room for late ones, but mostly opens with them. */
function useHasChats(isWanted: boolean) {
  const isGuest = useUserId() === null;
  const chats = useConversations({ enabled: isWanted });
  const hasWaited = useDebounced(isWanted, PATIENCE_MS);
  return !isWanted || isGuest || hasWaited || chats.data !== undefined || hasLoadFailed(chats);
}

/** The share sheet, loaded at its first opening and mounted until it has left the screen. */
export function DeferredShareSheet({ subject, ...props }: ShareSheetProps) {
  const { rendered, onDismiss } = useSheetPresence(props.visible);
  const sheet = useModuleOnDemand(props.visible, loadSheet, props.onClose);
  const hasChats = useHasChats(props.visible && subject?.kind === 'listing');
  // An iPhone shares only once the sheet has left, and by then its opener may have let go of the subject.
  const [shown, setShown] = useState(subject);
  if (props.visible && subject !== shown) setShown(subject);
  if (!rendered || !sheet || !shown || !hasChats) return null;
  return <sheet.ShareSheet {...props} subject={shown} onDismiss={onDismiss} />;
}
