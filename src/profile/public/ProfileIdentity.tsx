import { useRouter } from 'expo-router';
import { View } from 'react-native';

import type { FollowListKind } from '@/data/follows';
import { profileName } from '@/data/format';
import { formatCityLabel } from '@/data/location/cities';
import { isPresenceOnline } from '@/data/presence';
import { PresenceStatusText } from '@/data/presence/PresenceStatusText';
import type { PublicProfile } from '@/data/profile-data';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Type } from '@/ui/tokens';

import { CityLine } from '../CityLine';
import { CoverAvatar } from '../CoverAvatar';
import { FollowCounts } from '../FollowCounts';
import { NameAndHandle } from '../NameAndHandle';
import { ProfileCard } from '../profile-card';
import type { Reputation } from './reputation';
import type { Viewer } from './viewer';

type ProfileIdentityProps = { profile: PublicProfile; viewer: Viewer; reputation: Reputation };

export function ProfileIdentity({ profile, viewer, reputation }: ProfileIdentityProps) {
  const router = useRouter();
  const { translate } = useTranslate();
  const { presence, now, replyTime } = reputation;
  const name = profileName(profile);
  const city = formatCityLabel(profile.cities);

  function openList(tab: FollowListKind) {
    const params = viewer === 'owner' ? { tab } : { tab, user: profile.id };
    router.push({ pathname: '/follows', params });
  }

  return (
    <View style={ProfileCard.row}>
      <CoverAvatar
        ground="background"
        size={72}
        avatarUrl={profile.avatar_url}
        name={name}
        online={isPresenceOnline(presence, now)}
        onlineAccessibilityLabel={translate('presence.online')}
      />
      <NameAndHandle name={name} username={profile.username}>
        {!!city && <CityLine label={city} />}
        {!!replyTime && (
          <Text rung="label" color="textSecondary">
            {replyTime}
          </Text>
        )}
        <FollowCounts
          followers={profile.follower_count}
          following={profile.following_count}
          onOpen={openList}
        >
          {viewer === 'member' && presence ? (
            <PresenceStatusText presence={presence} now={now} style={Type.label} />
          ) : null}
        </FollowCounts>
      </NameAndHandle>
      {viewer === 'owner' && (
        <Button
          title={translate('auth.editProfileShort')}
          accessibilityLabel={translate('auth.editProfile')}
          variant="secondary"
          size="sm"
          onPress={() => router.push('/account/edit-profile')}
          // On the cover's edge like the avatar: beside the name it would leave a phone no room for it.
          style={{ position: 'absolute', right: 0, bottom: '100%' }}
        />
      )}
    </View>
  );
}
