import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { interpolate, useAnimatedStyle, type SharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useIsBlocked, useUnblockUser } from '@/moderation/data';
import { DeferredReportSheet } from '@/moderation/DeferredReportSheet';
import { useAskToBlock } from '@/moderation/useAskToBlock';
import { DeferredShareSheet } from '@/sharing/DeferredShareSheet';
import { IconButton } from '@/ui/controls/IconButton';
import { PageTopBar } from '@/ui/controls/PageTopBar';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { IconKey, Layout, Space } from '@/ui/tokens';
import { PASS_THROUGH, UNTOUCHABLE } from '@/ui/touches';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { useCoverHeight } from '../profile-card';
import { useViewer } from './viewer';

const KEYS_HEIGHT = IconKey.target + 2 * Space.sm;

function BlockButton({ profileId }: { profileId: string }) {
  const { translate } = useTranslate();
  const { data: isBlocked = false } = useIsBlocked(profileId);
  const askToBlock = useAskToBlock();
  const unblock = useUnblockUser();
  const { attempt } = useFailure({ isHidden: true });
  const oneAtATime = useOneAtATime();

  return (
    <IconButton
      floating
      icon={isBlocked ? 'ban' : 'ban-outline'}
      accessibilityLabel={translate(
        isBlocked ? 'moderation.block.unblock' : 'moderation.block.action',
      )}
      onPress={() =>
        oneAtATime(() =>
          isBlocked ? attempt(() => unblock.mutateAsync(profileId)) : askToBlock(profileId),
        )
      }
    />
  );
}

/** What keeps the keys apart from what scrolls below them, once the cover has left. */
function Backdrop({ scrollOffset }: { scrollOffset: SharedValue<number> }) {
  const theme = useTheme();
  const { top } = useSafeAreaInsets();
  const coverEnd = useCoverHeight() - KEYS_HEIGHT;
  const fade = useAnimatedStyle(() => ({
    opacity: interpolate(scrollOffset.get(), [coverEnd / 2, coverEnd], [0, 1], 'clamp'),
  }));
  return (
    <Animated.View
      testID="profile-bar"
      style={[
        { ...Layout.fill, top: -top, borderBottomWidth: StyleSheet.hairlineWidth },
        { borderColor: theme.border, backgroundColor: theme.background },
        UNTOUCHABLE,
        fade,
      ]}
    />
  );
}

type ProfileTopBarProps = {
  profileId: string;
  name: string;
  isGone: boolean;
  /** Of the list below. */
  scrollOffset: SharedValue<number>;
};

/** Back, share, report and block, floating over the profile in all its states. */
export function ProfileTopBar({ profileId, name, isGone, scrollOffset }: ProfileTopBarProps) {
  const { translate } = useTranslate();
  const { top } = useSafeAreaInsets();
  const isMember = useViewer(profileId) === 'member';
  const [sheet, setSheet] = useState<'share' | 'report'>();
  const closeSheet = () => setSheet(undefined);

  const buttons = (
    <>
      <IconButton
        floating
        icon="share-outline"
        accessibilityLabel={translate('share.profileTitle')}
        onPress={() => setSheet('share')}
      />
      {isMember && (
        <>
          <IconButton
            floating
            icon="flag-outline"
            accessibilityLabel={translate('moderation.report.user')}
            onPress={() => setSheet('report')}
          />
          <BlockButton profileId={profileId} />
        </>
      )}
    </>
  );

  return (
    <>
      <View style={[{ position: 'absolute', top, left: 0, right: 0, zIndex: 1 }, PASS_THROUGH]}>
        <View style={[Layout.contentBand, PASS_THROUGH]}>
          {!isGone && <Backdrop scrollOffset={scrollOffset} />}
          <PageTopBar floating right={isGone ? undefined : buttons} />
        </View>
      </View>
      <DeferredShareSheet
        visible={sheet === 'share'}
        onClose={closeSheet}
        subject={{ kind: 'profile', id: profileId, name }}
      />
      {isMember && (
        <DeferredReportSheet
          visible={sheet === 'report'}
          onClose={closeSheet}
          targetType="user"
          targetId={profileId}
        />
      )}
    </>
  );
}
