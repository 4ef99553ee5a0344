import { Stack } from 'expo-router';
import type { ReactNode } from 'react';

import type { ProfileRow } from '@/data/profile-data';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { Layout } from '@/ui/tokens';

import { WithOwnProfile } from './WithOwnProfile';

export function ProfileEditorLoading() {
  return (
    <SkeletonGroup style={Layout.formPageGrow}>
      <Skeleton width={120} height={12} radius="pill" />
      <Skeleton width="100%" height={180} />
    </SkeletonGroup>
  );
}

type FieldScreenProps = { title: TextKey; children: (profile: ProfileRow) => ReactNode };

/** The screen of one field: its title at once, its editor when the profile is there. */
export function FieldScreen({ title, children }: FieldScreenProps) {
  const { translate } = useTranslate();
  return (
    <>
      <Stack.Screen options={{ title: translate(title) }} />
      <WithOwnProfile skeleton={<ProfileEditorLoading />}>{children}</WithOwnProfile>
    </>
  );
}
