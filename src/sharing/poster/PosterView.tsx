import { Image } from 'expo-image';
import { useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useImageAction, type ImageAction } from '@/image-viewer/saving/useImageAction';
import { Button } from '@/ui/controls/Button';
import { Loader } from '@/ui/controls/Loader';
import { Text } from '@/ui/controls/Text';
import { hapticError, hapticSuccess } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Shadows, Space } from '@/ui/tokens';
import type { Status } from '@/ui/usePassingStatus';

import { ShareAction } from '../ShareAction';
import { StatusLine } from '../StatusLine';
import { POSTER_HEIGHT, POSTER_WIDTH } from './poster-design';
import type { PosterModel } from './poster-model';
import { usePoster } from './usePoster';

const ASPECT = POSTER_WIDTH / POSTER_HEIGHT;
const SHEET_WIDTH = 520;
/** The sheet's header, the buttons and the status line. */
const AROUND_PREVIEW = 198;

function usePreviewHeight() {
  const { width, height } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  const byHeight = 0.92 * height - AROUND_PREVIEW - bottom;
  const byWidth = (Math.min(width, SHEET_WIDTH) - 2 * Space.lg) / ASPECT;
  return Math.round(Math.min(byHeight, byWidth));
}

function Preview({ uri, hasFailed }: { uri: string | null; hasFailed: boolean }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const height = usePreviewHeight();
  return (
    // It gives way where the sheet has less room than that.
    <View style={{ height, flexShrink: 1, alignItems: 'center' }}>
      <View
        style={{
          ...Shadows.card,
          flex: 1,
          aspectRatio: ASPECT,
          overflow: 'hidden',
          borderRadius: Radius.md,
          backgroundColor: theme.backgroundElement,
        }}
      >
        {uri ? (
          <Image
            source={{ uri }}
            contentFit="contain"
            transition={180}
            cachePolicy="none"
            accessibilityLabel={translate('share.poster.preview')}
            style={{ flex: 1 }}
          />
        ) : (
          <View style={[Layout.fillCentered, { gap: Space.md, padding: Space.xl }]}>
            {!hasFailed && <Loader />}
            <Text
              aria-live="polite"
              rung="bodySmall"
              color="textSecondary"
              scale="chrome"
              style={{ textAlign: 'center' }}
            >
              {translate(hasFailed ? 'share.poster.failed' : 'share.poster.generating')}
            </Text>
          </View>
        )}
      </View>
    </View>
  );
}

/** The share card of a listing, to be saved or sent as a file. */
export function PosterView({ model, filename }: { model: PosterModel; filename: string }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { uri, hasFailed, retry } = usePoster(model);
  const [status, setStatus] = useState<Status | null>(null);
  const { busyAction, runImageAction } = useImageAction((outcome) => {
    setStatus(outcome && { text: translate(outcome.textKey), failed: outcome.failed });
    if (outcome) (outcome.failed ? hapticError : hapticSuccess)();
  });

  const button = (action: ImageAction) => ({
    label: translate(`imageViewer.${action}`),
    disabled: !uri || busyAction !== null,
    busy: busyAction === action,
    onPress: () => uri && runImageAction(action, { id: filename, uri, filename, watermark: false }),
  });

  return (
    <View style={{ flexShrink: 1, gap: Space.md }}>
      <Preview uri={uri} hasFailed={hasFailed} />
      {hasFailed ? (
        <Button title={translate('share.poster.retry')} onPress={retry} />
      ) : (
        <View style={[Layout.wrap2, { justifyContent: 'center', gap: Space.xl }]}>
          <ShareAction
            icon="download-outline"
            disc={{ fill: theme.tintSolid, ink: theme.onTint }}
            {...button('save')}
          />
          <ShareAction icon="share-outline" {...button('share')} />
        </View>
      )}
      <StatusLine status={status} />
    </View>
  );
}
