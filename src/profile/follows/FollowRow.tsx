import { useRouter } from 'expo-router';
import { View } from 'react-native';

import type { FollowListRow } from '@/data/follows';
import { profileName } from '@/data/format';
import { Avatar } from '@/ui/controls/Avatar';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { Skeleton } from '@/ui/states/Skeleton';
import { Layout, Space } from '@/ui/tokens';

import { FollowButton } from '../FollowButton';

const AVATAR_SIZE = 44;
const ROW = { ...Layout.row2, gap: Space.md, paddingVertical: Space.xs };

export function FollowRow({ row }: { row: FollowListRow }) {
  const router = useRouter();
  const name = profileName(row);
  return (
    <View style={ROW}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={name}
        feedback="fade"
        onPress={() => router.push(`/user/${row.profile_id}`)}
        style={[Layout.row2, { flex: 1, gap: Space.md }]}
      >
        <Avatar size={AVATAR_SIZE} avatarUrl={row.avatar_url} name={name} />
        <View style={Layout.textColumn}>
          <Text weight="semibold" numberOfLines={2}>
            {name}
          </Text>
          <Text rung="label" color="textSecondary" numberOfLines={1}>
            @{row.username}
          </Text>
        </View>
      </Pressable>
      <FollowButton userId={row.profile_id} size="sm" initialIsFollowing={row.is_followed_by_me} />
    </View>
  );
}

export function FollowRowBones() {
  return (
    <View style={ROW}>
      <Skeleton width={AVATAR_SIZE} height={AVATAR_SIZE} radius="pill" />
      <View style={Layout.textColumnLoose}>
        <Skeleton width={132} height={15} radius="pill" />
        <Skeleton width={88} height={12} radius="pill" />
      </View>
      <Skeleton width={72} height={26} radius="pill" />
    </View>
  );
}
