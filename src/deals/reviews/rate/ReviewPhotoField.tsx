import { useState, type Dispatch, type SetStateAction } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { MAX_REVIEW_PHOTOS, type LocalImage } from '@/data/media/local-image';
import { Photo } from '@/data/media/Photo';
import { pickImages } from '@/data/media/pick';
import type { Picking } from '@/data/media/usePicking';
import { Icon } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { Loader } from '@/ui/controls/Loader';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { FormContentWidth, IconSize, Layout, Radius, Space } from '@/ui/tokens';

import { TileGrid } from '../TileGrid';
import { FormPart } from './FormPart';

type ReviewPhotoFieldProps = {
  photos: LocalImage[];
  onChange: Dispatch<SetStateAction<LocalImage[]>>;
  picking: Picking;
};

export function ReviewPhotoField({ photos, onChange, picking }: ReviewPhotoFieldProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { width } = useWindowDimensions();
  const [hasFailed, setHasFailed] = useState(false);
  const side = Math.floor((Math.min(width, FormContentWidth) - 2 * Space.lg - 2 * Space.sm) / 3);

  const pick = () =>
    picking.pick(
      () => pickImages(MAX_REVIEW_PHOTOS - photos.length),
      (picked) => onChange((present) => [...present, ...picked].slice(0, MAX_REVIEW_PHOTOS)),
      (failure) => setHasFailed(failure !== undefined),
    );

  return (
    <FormPart
      label={translate('reviews.photos.label')}
      hint={translate('reviews.photos.hint')}
      error={hasFailed ? translate('mediaEditor.sourceFailed') : undefined}
    >
      <TileGrid gap={Space.sm}>
        {photos.map((photo, index) => (
          <View
            // A phone hands out the same address when a photo is picked twice.
            key={`${photo.uri}:${photos.slice(0, index).filter(({ uri }) => uri === photo.uri).length}`}
            style={{ flex: 1, borderRadius: Radius.md, backgroundColor: theme.photoWell }}
          >
            <Photo
              uri={photo.uri}
              displayWidth={side}
              style={[StyleSheet.absoluteFill, { borderRadius: Radius.md }]}
            />
            <IconButton
              icon="close"
              size="sm"
              floating
              accessibilityLabel={translate('reviews.photos.remove', { index: index + 1 })}
              movesOthers
              onPress={() => onChange((present) => present.filter((_, at) => at !== index))}
              style={{ alignSelf: 'flex-end' }}
            />
          </View>
        ))}
        {photos.length < MAX_REVIEW_PHOTOS && (
          <AddTile count={photos.length} isPicking={picking.isPicking} onPress={pick} />
        )}
      </TileGrid>
    </FormPart>
  );
}

type AddTileProps = { count: number; isPicking: boolean; onPress: () => void };

function AddTile({ count, isPicking, onPress }: AddTileProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={translate('reviews.photos.add')}
      disabled={isPicking}
      onPress={onPress}
      style={[
        Layout.centered,
        {
          gap: Space.xs,
          borderWidth: 1.5,
          borderStyle: 'dashed',
          borderColor: theme.borderHover,
          borderRadius: Radius.md,
          backgroundColor: theme.surface,
        },
        isPicking && { opacity: 0.45 },
      ]}
    >
      {isPicking ? (
        <Loader size={IconSize.lg} />
      ) : (
        <Icon name="camera-outline" size="lg" color={theme.textSecondary} />
      )}
      <Text rung="caption" color="textSecondary" scale="chrome">
        {count}/{MAX_REVIEW_PHOTOS}
      </Text>
    </Pressable>
  );
}
