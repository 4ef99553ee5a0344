import { Modal, useWindowDimensions, View } from 'react-native';

import type { LocalImage } from '@/data/media/local-image';
import { Photo } from '@/data/media/Photo';
import { Reveal } from '@/ui/controls/Reveal';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { DiagonalGlimmer } from '@/ui/states/DiagonalGlimmer';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Shadows, Space } from '@/ui/tokens';

export function cardSize(image: LocalImage, window: { width: number; height: number }) {
  const width = Math.min(0.68 * window.width, 320);
  const aspect = image.width > 0 && image.height > 0 ? image.width / image.height : 4 / 3;
  return { width, height: Math.min(width / aspect, 0.52 * window.height) };
}

export function ImageSearchOverlay({ image }: { image: LocalImage | null }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const window = useWindowDimensions();
  if (!image) return null;

  const size = cardSize(image, window);
  const caption = translate('search.byPhotoActive');
  return (
    <Modal transparent statusBarTranslucent animationType="fade" visible>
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
              <Photo path={image.uri} displayWidth={size.width} style={size} />
              <DiagonalGlimmer />
            </View>
          </View>
          <Text rung="bodyStrong" color="onOverlay">
            {caption}
          </Text>
        </Reveal>
      </View>
    </Modal>
  );
}
