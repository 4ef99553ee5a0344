import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { formatCount, profileName } from '@/data/format';
import { formatCityLabel } from '@/data/location/cities';
import type { ProfileOverview } from '@/data/profile-data';
import { useUserId } from '@/data/session';
import { Card } from '@/ui/controls/Card';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

import { CityLine } from '../CityLine';
import { CoverAvatar } from '../CoverAvatar';
import { FollowCounts } from '../FollowCounts';
import { ProfileCard } from '../profile-card';
import { ProfileCover } from '../ProfileCover';

type RatingPillProps = { average: number; count: number; onPress: () => void };

function RatingPill({ average, count, onPress }: RatingPillProps) {
  const theme = useTheme();
  const { translate, language } = useTranslate();
  const rating = `${average.toFixed(1)} (${formatCount(count, language)})`;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${translate('profile.stats.rating')}: ${rating}`}
      hitSlop={6}
      onPress={onPress}
      style={{
        ...Layout.row1,
        marginRight: Space.sm,
        paddingHorizontal: Space.sm,
        paddingVertical: Space.hair,
        borderRadius: Radius.pill,
        backgroundColor: theme.goldSoft,
      }}
    >
      <Icon name="star" size="xs" color={theme.gold} />
      <Text rung="captionStrong" color="onGoldSoft" scale="chrome">
        {rating}
      </Text>
    </Pressable>
  );
}

export function OwnProfileCard({ profile, reviewStats }: ProfileOverview) {
  const theme = useTheme();
  const router = useRouter();
  const { translate } = useTranslate();
  const ownId = useUserId();
  const name = profileName(profile);
  const ratingCount = reviewStats?.rating_count ?? 0;
  const openPublicProfile = () => router.push(`/user/${ownId}`);

  return (
    <Card>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={translate('profile.edit.viewPublic')}
        feedback="fade"
        onPress={openPublicProfile}
      >
        <ProfileCover theme={profile.background_theme} imagePath={profile.background_image_path} />
      </Pressable>
      <View style={ProfileCard.body}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={name}
          feedback="surface"
          onPress={openPublicProfile}
          style={ProfileCard.row}
        >
          <CoverAvatar size={64} avatarUrl={profile.avatar_url} name={name} />
          <View style={ProfileCard.info}>
            <Text rung="title" serif>
              {name}
            </Text>
            <View style={[Layout.wrap2, { rowGap: Space.hair, marginTop: Space.hair }]}>
              {!!profile.username && (
                <Text rung="label" color="textSecondary" style={{ maxWidth: '100%' }}>
                  @{profile.username}
                </Text>
              )}
              <CityLine label={formatCityLabel(profile.cities) ?? translate('profile.noCity')} />
            </View>
          </View>
          <Icon name="chevron-forward" size="sm" color={theme.textSecondary} />
        </Pressable>
        <View style={[Layout.wrap2, { alignItems: 'center', columnGap: 0 }]}>
          {ratingCount > 0 && (
            <RatingPill
              average={Number(reviewStats?.rating_average ?? 0)}
              count={ratingCount}
              onPress={() => router.push(`/user/${ownId}?tab=reviews`)}
            />
          )}
          <FollowCounts
            followers={profile.follower_count}
            following={profile.following_count}
            onOpen={(tab) => router.push(`/follows?tab=${tab}`)}
          />
        </View>
        {!!profile.bio && (
          <Text rung="bodySmall" weight="plain" leading={1.43}>
            {profile.bio}
          </Text>
        )}
      </View>
    </Card>
  );
}
