import type { FollowListKind } from '@/data/follows';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

export function Separator() {
  return (
    <Text aria-hidden rung="label" color="textSecondary" style={{ marginHorizontal: Space.xs }}>
      ·
    </Text>
  );
}

function CountLink({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <Pressable accessibilityRole="button" accessibilityLabel={label} hitSlop={6} onPress={onPress}>
      <Text rung="label" color="textSecondary">
        {label}
      </Text>
    </Pressable>
  );
}

type FollowCountsProps = {
  followers: number;
  following: number;
  onOpen: (list: FollowListKind) => void;
};

/** The links to a person's two lists, for a row of the caller's. */
export function FollowCounts({ followers, following, onOpen }: FollowCountsProps) {
  const { translate } = useTranslate();
  return (
    <>
      <CountLink
        label={translate('follows.followers', { count: followers })}
        onPress={() => onOpen('followers')}
      />
      <Separator />
      <CountLink
        label={translate('follows.followingCount', { count: following })}
        onPress={() => onOpen('following')}
      />
    </>
  );
}
