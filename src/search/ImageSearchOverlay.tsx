import { useState } from 'react';
import { useWindowDimensions, View } from 'react-native';

import type { LocalImage } from '@/data/media/local-image';
import { Photo } from '@/data/media/Photo';
import { Reveal } from '@/ui/controls/Reveal';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { ModalWindow } from '@/ui/overlays/ModalWindow';
import { DiagonalGlimmer } from '@/ui/states/DiagonalGlimmer';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Shadows, Space } from '@/ui/tokens';

// The scrim alone leaves the screen's own texts showing through the caption.
const CAPTION = {
  paddingHorizontal: Space.lg,
  paddingVertical: Space.sm,
  borderRadius: Radius.pill,
};

export function cardSize(image: LocalImage, window: { width: number; height: number }) {
  const width = Math.min(0.68 * window.width, 320);
  const aspect = image.width > 0 && image.height > 0 ? image.width / image.height : 4 / 3;
  return { width, height: Math.min(width / aspect, 0.52 * window.height) };
}

export function ImageSearchOverlay({ image }: { image: LocalImage | null }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const window = useWindowDimensions();
  // The last photo stays on the card while the layer fades out.
  const [shown, setShown] = useState(image);
  if (image && image !== shown) setShown(image);
  if (!shown) return null;

  const size = cardSize(shown, window);
  const caption = translate('search.byPhotoActive');
  return (
    <ModalWindow fades visible={image !== null} label={caption} onRequestClose={() => {}}>
      <View
        accessible
        accessibilityRole="progressbar"
        accessibilityLabel={caption}
        accessibilityViewIsModal
        testID="image-search-runtime"
        style={[Layout.centered, { padding: Space.xl, backgroundColor: theme.overlay }]}
      >
        <Reveal style={{ alignItems: 'center', gap: Space.lg }}>
          <View
            style={[
              size,
              { borderRadius: Radius.lg, backgroundColor: theme.photoWell },
              Shadows.cardHover,
            ]}
          >
            <View style={[Layout.fill, { borderRadius: Radius.lg, overflow: 'hidden' }]}>
              <Photo uri={shown.uri} displayWidth={size.width} style={size} />
              <DiagonalGlimmer />
            </View>
          </View>
          <View style={[CAPTION, { backgroundColor: theme.overlay }]}>
            <Text rung="bodyStrong" color="onOverlay">
              {caption}
            </Text>
          </View>
        </Reveal>
      </View>
    </ModalWindow>
  );
}
