import { useGuestSignalHandoff } from '@/browse/recommendations/guest-signal-handoff';
import { PresenceHeartbeat } from '@/data/presence/PresenceHeartbeat';

/** What runs only while somebody is signed in; loaded on the first sign-in. */
export default function AuthenticatedSessionRuntime() {
  useGuestSignalHandoff();
  return <PresenceHeartbeat />;
}
