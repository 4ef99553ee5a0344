import type { ReactNode } from 'react';

import { hasLoadFailed } from '@/data/load-state';
import { useProfile, type ProfileRow } from '@/data/profile-data';
import { useIsSignedOut } from '@/data/session/useIsSignedOut';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { SignedOutView } from '@/ui/states/SignedOutView';

type WithOwnProfileProps = {
  skeleton: ReactNode;
  children: (profile: ProfileRow) => ReactNode;
};

/** Shows a page of the editor once the person's own profile is there. */
export function WithOwnProfile({ skeleton, children }: WithOwnProfileProps) {
  const isSignedOut = useIsSignedOut();
  const profile = useProfile();

  // Also after a failed refetch: what was typed must not be lost to it.
  if (profile.data) return children(profile.data);
  if (isSignedOut) return <SignedOutView icon="person-circle-outline" />;
  if (!hasLoadFailed(profile)) return skeleton;
  return <LoadErrorState retrying={profile.isFetching} onRetry={() => void profile.refetch()} />;
}
