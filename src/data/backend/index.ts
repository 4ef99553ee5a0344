import { createClient } from '@supabase/supabase-js';
import { AppState, Platform } from 'react-native';

import { settings } from '@/settings';

import './web-crypto';
import type { Database } from './database.types';
import { keepMembers } from './keep-members';
import { dropLateAnswers } from './late-answers';
import { fetchWithOwnClock } from './own-clock';
import { sessionStorage } from './session-storage';

export const supabase = createClient<Database>(settings.backendUrl, settings.backendKey, {
  auth: {
    storage: sessionStorage,
    persistSession: true,
    autoRefreshToken: true,
    detectSessionInUrl: false,
    flowType: 'pkce',
  },
  global: { fetch: fetchWithOwnClock },
});
keepMembers(supabase.auth);
dropLateAnswers(supabase.auth);

// Left alone, the client repeats a failed read for seven seconds before the cache's own retry does
// it all again. There is no option for this yet.
(supabase as unknown as { rest: { retry: boolean } }).rest.retry = false;

// In a browser the client follows the tab's visibility by itself.
if (Platform.OS !== 'web') {
  AppState.addEventListener('change', (state) => {
    if (state === 'active') void supabase.auth.startAutoRefresh();
    else void supabase.auth.stopAutoRefresh();
  });
}

/** Address of the media host, without a slash at the end; empty when there is none. */
export const mediaBase = settings.mediaUrl.replace(/\/$/, '');

export function publicPhotoUrl(path: string): string {
  if (mediaBase) return `${mediaBase}/${path}`;
  return supabase.storage.from('listing-photos').getPublicUrl(path).data.publicUrl;
}

export const functionUrl = (name: string) => `${settings.backendUrl}/functions/v1/${name}`;

export const authRedirectUrl = () => `${settings.webOrigin}/`;
