import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import type { ListingPhotoRow } from '@/data/listings/listing';
import { Photo } from '@/data/media/Photo';
import { detailPhotoWidths, TILE_GAP } from '@/listing-cards/photo-widths';
import { Radius, Space } from '@/ui/tokens';

import { heroRatio, mosaicOf } from './gallery-layout';
import { PhotoButton, PLACEHOLDER_WIDTH } from './PhotoButton';

/** A reduced copy is rounded to whole pixels, which is no reason to move the page. */
const RATIO_TOLERANCE = 0.01;

const SQUARE = { flex: 1, aspectRatio: 1 };
const OPEN_BELOW = { borderBottomLeftRadius: 0, borderBottomRightRadius: 0 };

type PhoneGalleryProps = {
  photos: ListingPhotoRow[];
  onOpen: (index: number) => void;
  onLost: (path: string) => void;
};

/** The cover in its own proportions, over a mosaic of the other photos. */
export function PhoneGallery({ photos, onOpen, onLost }: PhoneGalleryProps) {
  const { hero: width } = detailPhotoWidths(useWindowDimensions().width, false);
  const [cover] = photos;
  const [aspectRatio, setAspectRatio] = useState(() => heroRatio(cover));
  const { columns, rows } = mosaicOf(photos);
  const tileWidth = (width - TILE_GAP * (columns - 1)) / columns;

  function followPhoto(size: { width: number; height: number }) {
    const loaded = heroRatio(size);
    if (Math.abs(loaded - aspectRatio) > RATIO_TOLERANCE) setAspectRatio(loaded);
  }

  return (
    <View style={{ gap: TILE_GAP, paddingHorizontal: Space.lg }}>
      <PhotoButton
        onPress={() => onOpen(0)}
        style={[
          { width: '100%', aspectRatio, borderRadius: Radius.md },
          rows.length > 0 && OPEN_BELOW,
        ]}
      >
        {cover && (
          <Photo
            path={cover.storage_path}
            displayWidth={width}
            placeholderPath={cover.storage_path}
            placeholderWidth={PLACEHOLDER_WIDTH}
            priority="high"
            onLoad={({ source }) => followPhoto(source)}
            onError={() => onLost(cover.storage_path)}
            style={StyleSheet.absoluteFill}
          />
        )}
      </PhotoButton>
      {rows.map((tiles, row) => (
        <View key={row} style={{ flexDirection: 'row', gap: TILE_GAP }}>
          {tiles.map((tile) =>
            tile ? (
              <PhotoButton
                key={tile.photo.storage_path}
                onPress={() => onOpen(tile.index)}
                style={[SQUARE, tile.corners]}
              >
                <Photo
                  path={tile.photo.storage_path}
                  displayWidth={tileWidth}
                  onError={() => onLost(tile.photo.storage_path)}
                  style={StyleSheet.absoluteFill}
                />
              </PhotoButton>
            ) : (
              <View key="gap" style={SQUARE} />
            ),
          )}
        </View>
      ))}
    </View>
  );
}
