import { supabase } from '@/data/backend';

/**
 * Drops this device's session, also without a network. The client's own sign-out asks the server first,
 * even where only this device is meant, and keeps the session when that fails.
 */
export const signOutLocally = () => supabase.auth['_removeSession']();
