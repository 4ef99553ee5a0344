import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { Photo } from '@/data/media/Photo';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { ClampedText } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Radius, Type } from '@/ui/tokens';

const THUMBNAIL_SIZE = 32;

const disc = (size: number) => ({ width: size, height: size, borderRadius: Radius.pill });

type ImageQueryChipProps = { uri: string; onClear: () => void; style?: StyleProp<ViewStyle> };

/** Stands for the photo that is being searched with. */
export function ImageQueryChip({ uri, onClear, style }: ImageQueryChipProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <View
      testID="image-query-chip"
      style={[
        Layout.row2,
        {
          height: Control.md,
          paddingLeft: 6,
          paddingRight: 10,
          borderWidth: StyleSheet.hairlineWidth,
          borderRadius: Radius.pill,
          borderColor: theme.border,
          backgroundColor: theme.backgroundElement,
        },
        style,
      ]}
    >
      <Photo
        uri={uri}
        displayWidth={THUMBNAIL_SIZE}
        style={disc(THUMBNAIL_SIZE)}
        // A browser forgets a picked photo when the page is loaded again.
        fallback={<Icon name="camera-outline" color={theme.textSecondary} style={{ margin: 6 }} />}
      />
      <ClampedText
        fullText={translate('search.byPhotoActive')}
        lines={1}
        style={[Type.bodySmallStrong, { flexGrow: 1, flexShrink: 1, color: theme.text }]}
      />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={translate('search.clear')}
        hitSlop={6}
        onPress={onClear}
        style={[
          disc(24),
          { alignItems: 'center', justifyContent: 'center', backgroundColor: theme.tintSoft },
        ]}
      >
        <Icon name="close" size="sm" color={theme.onTintSoft} />
      </Pressable>
    </View>
  );
}
