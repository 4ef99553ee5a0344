import { settings } from '@/settings';
import type { IconName } from '@/ui/controls/Icon';

export type SharePayload = { title: string; message: string; url: string };

/** A page in a browser links to itself, wherever it is served. */
function webOrigin() {
  const own = process.env.EXPO_OS === 'web' ? globalThis.location?.origin : undefined;
  return own && own !== 'null' ? own : settings.webOrigin;
}

export const listingUrl = (id: string) => `${webOrigin()}/listing/${id}`;

export const profileUrl = (id: string) => `${webOrigin()}/user/${id}`;

/** The message with the link on a line of its own. */
export const shareText = ({ message, url }: SharePayload) => `${message}\n${url}`;

export const SHARE_CHANNELS = [
  { key: 'whatsapp', icon: 'logo-whatsapp', color: '#25D366' },
  { key: 'facebook', icon: 'logo-facebook', color: '#1877F2' },
  { key: 'telegram', icon: 'paper-plane', color: '#229ED9' },
  { key: 'x', icon: 'logo-x', color: '#000000' },
] as const satisfies { key: string; icon: IconName; color: string }[];

type ShareChannel = (typeof SHARE_CHANNELS)[number]['key'];

export function channelShareUrl(channel: ShareChannel, payload: SharePayload) {
  const url = encodeURIComponent(payload.url);
  const message = encodeURIComponent(payload.message);
  return {
    whatsapp: `https://wa.me/?text=${encodeURIComponent(shareText(payload))}`,
    facebook: `https://www.facebook.com/sharer/sharer.php?u=${url}`,
    telegram: `https://t.me/share/url?url=${url}&text=${message}`,
    x: `https://x.com/intent/post?url=${url}&text=${message}`,
  }[channel];
}
