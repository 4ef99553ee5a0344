import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { Photo } from '@/data/media/Photo';
import { clamp } from '@/ui/clamp';
import { Icon } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Space } from '@/ui/tokens';

/** In a lower one the preview is too low for two keys below each other. */
const LOW_WINDOW = 480;

type PhotoPreviewProps = { uri?: string; onEdit: () => void; onRemove: () => void };

export function PhotoPreview({ uri, onEdit, onRemove }: PhotoPreviewProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const windowHeight = useWindowDimensions().height;
  const height = clamp(windowHeight * 0.56, 260, 620);
  const flexDirection = windowHeight < LOW_WINDOW ? 'row' : 'column';

  return (
    // In a low window the preview gives way, so that the buttons under it stay within reach.
    <View style={{ height, flexShrink: 1, backgroundColor: theme.photoWell }}>
      {uri ? (
        <>
          <Photo uri={uri} contentFit="contain" transition={0} style={StyleSheet.absoluteFill} />
          <View style={{ position: 'absolute', top: Space.sm, right: Space.sm, flexDirection }}>
            <IconButton
              floating
              icon="create-outline"
              accessibilityLabel={translate('mediaEditor.edit')}
              onPress={onEdit}
            />
            <IconButton
              floating
              icon="trash-outline"
              accessibilityLabel={translate('mediaEditor.remove')}
              movesOthers
              onPress={onRemove}
            />
          </View>
        </>
      ) : (
        <View style={[Layout.centered, { gap: Space.sm }]}>
          <Icon name="images-outline" size="xxl" color={theme.textSecondary} />
          <Text color="textSecondary">{translate('mediaEditor.empty')}</Text>
        </View>
      )}
    </View>
  );
}
