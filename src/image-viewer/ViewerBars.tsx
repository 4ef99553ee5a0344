import { useEffect } from 'react';
import { AccessibilityInfo, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { IconKey, Layout, Radius, Space } from '@/ui/tokens';
import { PASS_THROUGH, UNTOUCHABLE } from '@/ui/touches';

import type { ImageAction } from './saving/useImageAction';
import { ViewerColors } from './viewer-colors';
import { ViewerControl } from './ViewerControl';

const BAR: ViewStyle = { position: 'absolute', left: Space.lg, right: Space.lg };

type Place = { index: number; count: number };

type ViewerTopBarProps = Place & {
  busyAction: ImageAction | null;
  onAction: (action: ImageAction) => void;
};

export function ViewerTopBar({ index, count, busyAction, onAction }: ViewerTopBarProps) {
  const { translate } = useTranslate();
  const { top } = useSafeAreaInsets();
  const control = (action: ImageAction) => ({
    label: translate(`imageViewer.${action}`),
    disabled: busyAction !== null,
    loading: busyAction === action,
    onPress: () => onAction(action),
  });

  return (
    <View style={[BAR, Layout.rowBetween, PASS_THROUGH, { top: top + Space.md }]}>
      <View
        style={[
          UNTOUCHABLE,
          {
            paddingHorizontal: Space.md,
            paddingVertical: Space.sm,
            borderRadius: Radius.pill,
            backgroundColor: ViewerColors.control,
          },
        ]}
      >
        <Text
          aria-live="polite"
          rung="bodySmall"
          weight="semibold"
          scale="chrome"
          style={{ color: ViewerColors.ink, fontVariant: ['tabular-nums'] }}
        >
          {translate('imageViewer.counter', { current: index + 1, total: count })}
        </Text>
      </View>
      <View style={[Layout.row2, PASS_THROUGH]}>
        <ViewerControl icon="download-outline" {...control('save')} />
        <ViewerControl icon="share-outline" {...control('share')} />
      </View>
    </View>
  );
}

export function ViewerArrows({ index, count, onStep }: Place & { onStep: (by: 1 | -1) => void }) {
  const { translate } = useTranslate();
  return (
    <View
      style={[BAR, Layout.rowBetween, PASS_THROUGH, { top: '50%', marginTop: -IconKey.disc / 2 }]}
    >
      <ViewerControl
        icon="chevron-back"
        label={translate('imageViewer.previous')}
        disabled={index === 0}
        onPress={() => onStep(-1)}
      />
      <ViewerControl
        icon="chevron-forward"
        label={translate('imageViewer.next')}
        disabled={index === count - 1}
        onPress={() => onStep(1)}
      />
    </View>
  );
}

export function ViewerStatus({ text }: { text: string }) {
  const { bottom } = useSafeAreaInsets();
  useEffect(() => {
    // iOS has no live regions.
    if (process.env.EXPO_OS === 'ios') AccessibilityInfo.announceForAccessibility(text);
  }, [text]);

  return (
    <View
      style={[
        UNTOUCHABLE,
        {
          position: 'absolute',
          bottom: bottom + Space.xxl,
          alignSelf: 'center',
          maxWidth: '86%',
          paddingHorizontal: Space.lg,
          paddingVertical: Space.md,
          borderRadius: Radius.md,
          backgroundColor: ViewerColors.status,
        },
      ]}
    >
      <Text
        role="alert"
        aria-live="assertive"
        rung="bodySmall"
        style={{ color: ViewerColors.ink, textAlign: 'center' }}
      >
        {text}
      </Text>
    </View>
  );
}
