import { useUserId } from '@/data/session';

export type Viewer = 'owner' | 'member' | 'guest';

/** Who is looking at a profile. */
export function useViewer(profileId: string): Viewer {
  const userId = useUserId();
  if (userId === null) return 'guest';
  return userId === profileId ? 'owner' : 'member';
}
