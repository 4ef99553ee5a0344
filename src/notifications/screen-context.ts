import { router, type Href } from 'expo-router';

import { swallowSecondTap } from '@/ui/overlays/TapShield';

import { dismissBannersOf } from './banners/queue';

let activeScreen: string | null = null;
let activeConversation: string | null = null;

/** The path on show while somebody is signed in. */
export function setActiveScreen(path: string | null) {
  activeScreen = path;
  dismissBannersOf(path);
}

export const getActiveScreen = () => activeScreen;

/** The conversation that a chat thread shows. */
export function setActiveConversation(conversationId: string | null) {
  activeConversation = conversationId;
  dismissBannersOf(`/chat/${conversationId}`);
}

export const getActiveConversation = () => activeConversation;

/** Leads to what news is about. Whatever shows it already stays, with what is being written there. */
export function openNews(href: Href) {
  // The tapped banner has gone, and the finger is above what lay below it.
  swallowSecondTap();
  if (href === activeScreen || href === `/chat/${activeConversation}`) return;
  const [page] = String(href).split('?');
  // The query tells what to show there.
  if (page === activeScreen) router.navigate(href);
  else router.push(href);
}

export const currentScreenContext = (currentUserId: string | null) => ({
  activeConversationId: getActiveConversation(),
  pathname: getActiveScreen(),
  currentUserId,
});

export type ScreenContext = ReturnType<typeof currentScreenContext>;
