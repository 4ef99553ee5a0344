import { useRouter, type Href } from 'expo-router';
import type { ReactNode } from 'react';
import { View } from 'react-native';

import { hasLoadFailed } from '@/data/load-state';
import { useProfile } from '@/data/profile-data';
import { Avatar } from '@/ui/controls/Avatar';
import { Card, PressableCard } from '@/ui/controls/Card';
import { Icon } from '@/ui/controls/Icon';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Radius, Space } from '@/ui/tokens';

const PICTURE_SIZE = Control.lg;
const ROW = { ...Layout.row2, gap: Space.md, padding: Space.lg };

export function IdentityCard() {
  const { translate } = useTranslate();
  const query = useProfile();
  const profile = query.data;

  if (!profile && !hasLoadFailed(query)) {
    return (
      <Card>
        <SkeletonGroup style={ROW}>
          <Skeleton width={PICTURE_SIZE} height={PICTURE_SIZE} radius="pill" />
          <View style={{ gap: Space.sm }}>
            <Skeleton width={140} height={17} radius={6} />
            <Skeleton width={90} height={13} radius={6} />
          </View>
        </SkeletonGroup>
      </Card>
    );
  }
  return (
    <LinkCard
      href="/account/edit-profile"
      label={translate('auth.editProfile')}
      title={profile?.display_name}
      subtitle={profile?.username && `@${profile.username}`}
    >
      <Avatar
        size={PICTURE_SIZE}
        serif
        avatarUrl={profile?.avatar_url}
        name={profile?.display_name}
      />
    </LinkCard>
  );
}

export function SignedOutCard() {
  const { translate } = useTranslate();
  const theme = useTheme();
  return (
    <LinkCard
      href="/(auth)/welcome"
      label={translate('settings.signedOutTitle')}
      title={translate('settings.signedOutTitle')}
      subtitle={translate('settings.signedOutHint')}
    >
      <View
        style={{
          width: PICTURE_SIZE,
          height: PICTURE_SIZE,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: Radius.pill,
          backgroundColor: theme.tintSoft,
        }}
      >
        <Icon name="person-outline" size="lg" color={theme.onTintSoft} />
      </View>
    </LinkCard>
  );
}

type LinkCardProps = {
  href: Href;
  label: string;
  title?: string | null;
  subtitle?: string;
  /** The picture at the row's start. */
  children: ReactNode;
};

function LinkCard({ href, label, title, subtitle, children }: LinkCardProps) {
  const router = useRouter();
  const theme = useTheme();
  return (
    <PressableCard accessibilityLabel={label} onPress={() => router.push(href)} style={ROW}>
      {children}
      <View style={Layout.textColumn}>
        {!!title && (
          <Text rung="headline" serif>
            {title}
          </Text>
        )}
        {!!subtitle && (
          <Text rung="label" weight="medium" color="textSecondary">
            {subtitle}
          </Text>
        )}
      </View>
      <Icon name="chevron-forward" size="sm" color={theme.textSecondary} />
    </PressableCard>
  );
}
