import * as Clipboard from 'expo-clipboard';
import { Linking, Share } from 'react-native';

import { shareText, type SharePayload } from './links';

const IS_WEB = process.env.EXPO_OS === 'web';

type ShareErrorCode = 'share_failed' | 'share_unavailable';

/** The message is the code and is never shown. */
export class ShareError extends Error {
  override readonly name = 'ShareError';
  readonly code: ShareErrorCode;

  constructor(code: ShareErrorCode, cause?: unknown) {
    super(code, cause === undefined ? undefined : { cause });
    this.code = code;
  }
}

/** In the matching app, else in the browser. */
export async function openShareTarget(address: string) {
  try {
    await Linking.openURL(address);
  } catch (error) {
    throw new ShareError('share_failed', error);
  }
}

export async function copyLink(text: string) {
  try {
    // In a browser the library reports a copy that was refused as done.
    if (IS_WEB) await navigator.clipboard.writeText(text);
    else await Clipboard.setStringAsync(text);
  } catch (error) {
    throw new ShareError('share_unavailable', error);
  }
}

/**
 * The system's own share sheet. Android can't tell a dismissal and always answers "shared"; iOS
 * never answers when a chosen app was left again.
 */
export async function shareLink(payload: SharePayload): Promise<'shared' | 'dismissed'> {
  if (IS_WEB && !navigator.share) throw new ShareError('share_unavailable');
  try {
    const content = { title: payload.title, message: shareText(payload) };
    const result = await Share.share(content);
    // A browser answers nothing, and tells of a dismissal by failing.
    return result?.action === Share.dismissedAction ? 'dismissed' : 'shared';
  } catch (error) {
    if ((error as Error).name === 'AbortError') return 'dismissed';
    throw new ShareError('share_failed', error);
  }
}
