import { Stack } from 'expo-router';
import type { ReactNode } from 'react';

import { hasLoadFailed } from '@/data/load-state';
import { useIsSignedOut } from '@/data/session/useIsSignedOut';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { SignedOutView } from '@/ui/states/SignedOutView';

import { useIsModerator } from '../data';

const ICON = 'shield-checkmark-outline';

/** Mounts a tool only for a moderator, so that for nobody else it asks the backend anything. */
export function ModeratorScreen({ title, children }: { title: string; children: ReactNode }) {
  return (
    <>
      <Stack.Screen options={{ title }} />
      <Gate>{children}</Gate>
    </>
  );
}

function Gate({ children }: { children: ReactNode }) {
  const { translate } = useTranslate();
  const isSignedOut = useIsSignedOut();
  const check = useIsModerator();

  if (isSignedOut) return <SignedOutView icon={ICON} />;
  if (check.data === true) return children;
  if (check.data === undefined && !hasLoadFailed(check)) return null;
  return <EmptyState icon={ICON} title={translate('moderation.admin.notAuthorized')} />;
}
