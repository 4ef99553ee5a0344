import { Image } from 'expo-image';
import { useRef } from 'react';
import { ScrollView, View } from 'react-native';

import { Loader } from '@/ui/controls/Loader';
import { useTranslate } from '@/ui/i18n';
import { Radius, Space } from '@/ui/tokens';

import { EditorColors } from '../editor-theme';
import { EditorPressable } from './EditorPressable';
import { EditorText } from './EditorText';

const THUMBNAIL = 72;

export interface ThumbnailItem {
  id: string;
  image: { uri: string };
}

type EditorThumbnailBarProps = {
  items: readonly ThumbnailItem[];
  /** Index of the shown photo. */
  value: number;
  onChange: (index: number) => void;
  onDone: () => void;
  busy: boolean;
};

export function EditorThumbnailBar({
  items,
  value,
  onChange,
  onDone,
  busy,
}: EditorThumbnailBarProps) {
  const { translate } = useTranslate();
  const strip = useRef<ScrollView>(null);

  /** Every photo brings a new bar, which must not begin at the first one again. */
  function showActive() {
    strip.current?.scrollTo({ x: (value - 1) * (THUMBNAIL + Space.sm), animated: false });
  }

  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: Space.md,
        paddingHorizontal: Space.lg,
      }}
    >
      <ScrollView
        ref={strip}
        horizontal
        onContentSizeChange={showActive}
        showsHorizontalScrollIndicator={false}
        style={{ flexGrow: 0, flexShrink: 1 }}
        contentContainerStyle={{ gap: Space.sm }}
      >
        {items.map(({ id, image }, index) => (
          <EditorPressable
            key={id}
            selected={index === value}
            disabled={busy}
            onPress={() => onChange(index)}
            testID={`media-editor-thumbnail-${index}`}
            style={{
              width: THUMBNAIL,
              height: THUMBNAIL,
              overflow: 'hidden',
              borderRadius: Radius.sm,
              borderWidth: 2,
              borderColor: index === value ? EditorColors.accent : 'transparent',
              backgroundColor: EditorColors.control,
            }}
          >
            <Image source={image.uri} contentFit="cover" style={{ flex: 1 }} />
          </EditorPressable>
        ))}
      </ScrollView>
      <EditorPressable
        label={translate('common.done')}
        disabled={busy}
        onPress={onDone}
        testID="image-cropper-save"
        style={{
          flexShrink: 0,
          minWidth: 72,
          minHeight: 38,
          marginLeft: 'auto',
          paddingHorizontal: Space.lg,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: Radius.pill,
          backgroundColor: EditorColors.accent,
        }}
      >
        {busy ? (
          <Loader size={16} color={EditorColors.onAccent} />
        ) : (
          <EditorText size="caption" weight="bold" color="onAccent">
            {translate('common.done')}
          </EditorText>
        )}
      </EditorPressable>
    </View>
  );
}
