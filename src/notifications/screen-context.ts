import { isListingNews, subjectOf } from './subject';

let activeScreen: string | null = null;
let activeConversation: string | null = null;

/** The path on show while somebody is signed in. */
export function setActiveScreen(path: string | null) {
  activeScreen = path;
}

export const getActiveScreen = () => activeScreen;

/** The conversation that a chat thread shows. */
export function setActiveConversation(conversationId: string | null) {
  activeConversation = conversationId;
}

export const getActiveConversation = () => activeConversation;

export const currentScreenContext = (currentUserId: string | null) => ({
  activeConversationId: getActiveConversation(),
  pathname: getActiveScreen(),
  currentUserId,
});

type ScreenContext = ReturnType<typeof currentScreenContext>;
type BannerDecision = 'banner' | 'suppress';

/** No banner tells of what the person is looking at already. */
export function decideBannerPresentation(
  payload: unknown,
  { activeConversationId, pathname, currentUserId }: ScreenContext,
): BannerDecision {
  if (typeof payload !== 'object' || payload === null) return 'banner';
  const { type, conversationId, actorId, listingId } = subjectOf(payload);
  const [, page, shownId] = pathname?.match(/^\/(listing|user)\/([^/?]+)/) ?? [];
  const isOnShow =
    conversationId === activeConversationId ||
    pathname === '/notifications' ||
    (page === 'listing' && isListingNews(type) && shownId === listingId) ||
    (page === 'user' && type === 'new_follower' && shownId === actorId) ||
    (page === 'user' && type === 'review_received' && shownId === currentUserId);
  return isOnShow ? 'suppress' : 'banner';
}
