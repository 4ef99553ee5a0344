import { View, type ViewStyle } from 'react-native';

import type { LocalImage } from '@/data/media/local-image';
import { Photo } from '@/data/media/Photo';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useHover } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

import type { UploadStatus } from '../uploads/upload-records';
import { AiPhotoHalo } from './halo/AiPhotoHalo';

const INSET = 6;
const DISC_SIDE = 24;
const DISC: ViewStyle = {
  position: 'absolute',
  width: DISC_SIDE,
  height: DISC_SIDE,
  alignItems: 'center',
  justifyContent: 'center',
  borderRadius: Radius.pill,
};

type CornerButtonProps = { icon: IconName; label: string; onPress: () => void; corner: ViewStyle };

function CornerButton({ icon, label, onPress, corner }: CornerButtonProps) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  return (
    <Pressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={8}
      movesOthers
      onPress={onPress}
      style={[DISC, corner, { backgroundColor: isHovered ? theme.tint : theme.text }]}
    >
      <Icon name={icon} size="sm" color={theme.background} />
    </Pressable>
  );
}

type PhotoCellProps = {
  photo: LocalImage;
  size: number;
  isCover?: boolean;
  analysisActive?: boolean;
  uploadStatus?: UploadStatus;
  onEdit: () => void;
  onRemove: () => void;
  onMakeCover?: () => void;
};

export function PhotoCell({
  photo,
  size,
  isCover = false,
  analysisActive = false,
  uploadStatus,
  onEdit,
  onRemove,
  onMakeCover,
}: PhotoCellProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const badge = { backgroundColor: theme.floatingControl, pointerEvents: 'none' } as const;
  // The star has the corner itself.
  const statusPlace = { bottom: INSET, left: INSET + (onMakeCover ? DISC_SIDE + Space.xs : 0) };

  return (
    <View testID="listing-photo" style={{ width: size, height: size }}>
      {isCover && <AiPhotoHalo active={analysisActive} size={size} />}
      <View style={[Layout.fill, { borderRadius: Radius.md, backgroundColor: theme.photoWell }]}>
        <Pressable
          feedback="fade"
          accessibilityRole="button"
          accessibilityLabel={translate('mediaEditor.edit')}
          onPress={onEdit}
          style={{
            flex: 1,
            overflow: 'hidden',
            borderWidth: 1,
            borderRadius: Radius.md,
            borderColor: theme.border,
          }}
        >
          <Photo uri={photo.uri} displayWidth={size} style={{ flex: 1 }} />
        </Pressable>
      </View>
      <View style={[DISC, badge, { right: INSET, bottom: INSET }]}>
        <Icon name="create-outline" size="sm" />
      </View>
      {(uploadStatus === 'queued' || uploadStatus === 'uploading') && (
        <View style={[DISC, badge, statusPlace]}>
          <Loader size={14} />
        </View>
      )}
      {uploadStatus === 'failed' && (
        <View
          accessible
          accessibilityRole="alert"
          accessibilityLabel={translate('listing.errors.uploadFailed')}
          style={[DISC, badge, statusPlace]}
        >
          <Icon name="alert-circle-outline" color={theme.danger} />
        </View>
      )}
      {isCover && (
        <View
          style={[DISC, badge, { top: INSET, left: INSET, width: 'auto', paddingHorizontal: 10 }]}
        >
          <Text rung="micro" scale="chrome">
            {translate('listing.coverLabel')}
          </Text>
        </View>
      )}
      {onMakeCover && (
        <CornerButton
          icon="star-outline"
          label={translate('listing.makeCover')}
          onPress={onMakeCover}
          corner={{ bottom: INSET, left: INSET }}
        />
      )}
      <CornerButton
        icon="close"
        label={translate('common.clear')}
        onPress={onRemove}
        corner={{ top: INSET, right: INSET }}
      />
    </View>
  );
}
