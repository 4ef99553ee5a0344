import { useIsMutating, useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { View, type GestureResponderEvent, type StyleProp, type ViewStyle } from 'react-native';

import { matchErrorCode } from '@/data/backend/error-codes';
import { isFollowingKey, useIsFollowing, useToggleFollow } from '@/data/follows';
import { useUserId } from '@/data/session';
import { Icon } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';
import { useTheme } from '@/ui/theme';
import { Control, Radius, Space } from '@/ui/tokens';
import { useOneAtATime } from '@/ui/useOneAtATime';

const SIZES = {
  sm: {
    box: { height: Control.xs, paddingHorizontal: Space.sm },
    gap: Space.hair,
    letterSpacing: 0,
  },
  md: {
    box: { height: Control.sm, paddingHorizontal: Space.lg, alignSelf: 'stretch' },
    gap: Space.xs,
    letterSpacing: 0.2,
  },
} as const;

type FollowButtonProps = {
  userId: string;
  size?: keyof typeof SIZES;
  /** The state that was read together with the row around the button. */
  initialIsFollowing?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** Follows a user or stops it; absent for the signed-in person. */
export function FollowButton({
  userId,
  size = 'md',
  initialIsFollowing,
  style,
}: FollowButtonProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const router = useRouter();
  const cache = useQueryClient();
  const ownId = useUserId();
  const { data: isFollowed = false } = useIsFollowing(userId, initialIsFollowing);
  const toggle = useToggleFollow(userId);
  // One change at a time, whichever of the user's buttons began it.
  const changes = { mutationKey: isFollowingKey(ownId, userId) };
  const isPending = useIsMutating(changes) > 0;
  const oneAtATime = useOneAtATime();

  if (userId === ownId) return null;

  function handlePress(event: GestureResponderEvent) {
    event.stopPropagation();
    if (ownId === null) return router.push('/(auth)/welcome');
    // Not `disabled`: the press would then reach the row around the button.
    if (cache.isMutating(changes) === 0) oneAtATime(change);
  }

  async function change() {
    try {
      await toggle.mutateAsync(!isFollowed);
    } catch (error) {
      const textKey = matchErrorCode(error, { blocked: 'follows.blockedError' }) ?? 'follows.error';
      showToast({ tone: 'error', title: translate(textKey) });
    }
  }

  const color = isFollowed ? theme.text : theme.tint;
  const { box, gap, letterSpacing } = SIZES[size];
  return (
    <PlainPressable
      accessibilityRole="button"
      accessibilityLabel={translate(isFollowed ? 'follows.unfollow' : 'follows.follow')}
      accessibilityState={{ selected: isFollowed }}
      aria-busy={isPending}
      aria-pressed={isFollowed}
      hitSlop={Space.sm}
      onPress={handlePress}
      style={({ pressed }) => [
        {
          alignItems: 'center',
          justifyContent: 'center',
          flexShrink: 0,
          borderWidth: 1,
          borderRadius: Radius.pill,
          borderColor: isFollowed ? theme.border : theme.tint,
          backgroundColor: theme.surface,
          opacity: pressed || isPending ? 0.75 : 1,
        },
        box,
        style,
      ]}
    >
      <View
        aria-hidden={isPending}
        style={{ flexDirection: 'row', alignItems: 'center', gap, opacity: isPending ? 0 : 1 }}
      >
        <Icon name={isFollowed ? 'checkmark' : 'add'} size="sm" color={color} />
        <Text rung="bodySmallStrong" scale="chrome" style={{ letterSpacing, color }}>
          {translate(isFollowed ? 'follows.following' : 'follows.follow')}
        </Text>
      </View>
      {/* Over the label, so that the button keeps its width. */}
      {isPending && <Loader size={20} color={color} style={{ position: 'absolute' }} />}
    </PlainPressable>
  );
}
