import { Children, type ReactNode } from 'react';
import { View } from 'react-native';

import type { FollowListKind } from '@/data/follows';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

const DOT_WIDTH = Space.md;
const REACH = 6;

function CountLink({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={REACH}
      onPress={onPress}
    >
      <Text rung="label" color="textSecondary">
        {label}
      </Text>
    </Pressable>
  );
}

/** Facts with dots between them. Each brings its own, which is cut off where a line begins. */
function DottedLine({ children }: { children: ReactNode }) {
  return (
    <View style={{ flexShrink: 1, overflow: 'hidden', marginVertical: -REACH }}>
      <View
        style={{
          flexDirection: 'row',
          flexWrap: 'wrap',
          marginLeft: -DOT_WIDTH,
          paddingVertical: REACH,
        }}
      >
        {Children.toArray(children).map((fact, index) => (
          <View key={index} style={{ flexDirection: 'row', alignItems: 'center' }}>
            <Text
              aria-hidden
              rung="label"
              color="textSecondary"
              style={{ width: DOT_WIDTH, textAlign: 'center' }}
            >
              ·
            </Text>
            {fact}
          </View>
        ))}
      </View>
    </View>
  );
}

type FollowCountsProps = {
  followers: number;
  following: number;
  onOpen: (list: FollowListKind) => void;
  /** What else the line tells. */
  children?: ReactNode;
};

/** The links to a person's two lists. */
export function FollowCounts({ followers, following, onOpen, children }: FollowCountsProps) {
  const { translate } = useTranslate();
  return (
    <DottedLine>
      <CountLink
        label={translate('follows.followers', { count: followers })}
        onPress={() => onOpen('followers')}
      />
      <CountLink
        label={translate('follows.followingCount', { count: following })}
        onPress={() => onOpen('following')}
      />
      {children}
    </DottedLine>
  );
}
