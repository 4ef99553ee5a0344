import type { ReactNode, Ref } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { PublicProfile } from '@/data/profile-data';
import { Badge } from '@/ui/controls/Badge';
import { Divider } from '@/ui/controls/Divider';
import { Text } from '@/ui/controls/Text';
import { VerifiedBadge } from '@/ui/controls/VerifiedBadge';
import { useTranslate } from '@/ui/i18n';
import { Layout, MaxContentWidth, Radius } from '@/ui/tokens';

import { FollowButton } from '../FollowButton';
import { useInterestNames } from '../interests';
import { ProfileCard } from '../profile-card';
import { ProfileCover } from '../ProfileCover';
import { ProfileIdentity } from './ProfileIdentity';
import type { Reputation } from './reputation';
import type { Viewer } from './viewer';

const ROUNDED = { borderBottomLeftRadius: Radius.lg, borderBottomRightRadius: Radius.lg };

function TrustRow({ phoneVerifiedAt, positivePercent, reviewCount }: Reputation) {
  const { translate } = useTranslate();
  if (!phoneVerifiedAt && positivePercent === null) return null;
  const values = { percent: positivePercent ?? 0, count: reviewCount };
  return (
    <View style={Layout.wrap2}>
      <VerifiedBadge verifiedAt={phoneVerifiedAt} size="md" />
      {positivePercent !== null && (
        <Badge
          tone="success"
          emphasis="soft"
          icon="shield-checkmark"
          label={translate('profile.trust.positiveRate', values)}
          accessibilityLabel={translate('profile.trust.positiveRateA11y', values)}
        />
      )}
    </View>
  );
}

type ProfileHeaderProps = {
  ref: Ref<View>;
  profile: PublicProfile;
  viewer: Viewer;
  reputation: Reputation;
  /** The tabs. */
  children: ReactNode;
};

/** Who the person is; scrolls away above whichever list is shown. */
export function ProfileHeader({ ref, profile, viewer, reputation, children }: ProfileHeaderProps) {
  const { top } = useSafeAreaInsets();
  const hasMargins = useWindowDimensions().width > MaxContentWidth;
  const interests = useInterestNames(profile.profile_interests);

  return (
    <View ref={ref} collapsable={false}>
      <ProfileCover
        theme={profile.background_theme}
        imagePath={profile.background_image_path}
        topInset={top}
        style={hasMargins && ROUNDED}
      />
      <View style={ProfileCard.body}>
        <ProfileIdentity profile={profile} viewer={viewer} reputation={reputation} />
        <TrustRow {...reputation} />
        {interests.length > 0 && (
          <View style={Layout.wrap2}>
            {interests.map((name) => (
              <Badge key={name} label={name} emphasis="soft" />
            ))}
          </View>
        )}
        {!!profile.bio && (
          <Text rung="bodySmall" weight="plain" leading={1.43}>
            {profile.bio}
          </Text>
        )}
        {viewer === 'member' && <FollowButton userId={profile.id} />}
      </View>
      {children}
      <Divider />
    </View>
  );
}
