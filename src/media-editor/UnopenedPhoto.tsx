import { View } from 'react-native';

import { Loader } from '@/ui/controls/Loader';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { offeredTools, type EditorTool } from './catalogue';
import { EditorBottomBlock } from './chrome/EditorBottomBlock';
import { EditorHeader } from './chrome/EditorHeader';
import { EditorLayout } from './chrome/EditorLayout';
import { EditorText } from './chrome/EditorText';
import type { ThumbnailItem } from './chrome/EditorThumbnailBar';
import { EditorTopBar } from './chrome/EditorTopBar';
import { EditorColors } from './editor-theme';
import { BrowsePanel } from './stage/BrowsePanel';

type UnopenedPhotoProps = {
  hasFailed: boolean;
  tools?: readonly EditorTool[];
  thumbnails: readonly ThumbnailItem[];
  activeIndex: number;
  onCancel: () => void;
  onShow: (index: number) => void;
  onDone: () => void;
};

/** Stands in for the stage while the photo decodes, and when that has failed. */
export function UnopenedPhoto({
  hasFailed,
  tools,
  thumbnails,
  activeIndex,
  onCancel,
  onShow,
  onDone,
}: UnopenedPhotoProps) {
  const { translate } = useTranslate();
  const offered = offeredTools(tools);
  const isSingle = offered.length === 1;
  // A photo that cannot be opened does not hold back the others.
  const canLeave = hasFailed && thumbnails.length > 1;

  const panel = isSingle ? (
    <EditorBottomBlock variant="browse" />
  ) : (
    <BrowsePanel
      tools={offered}
      thumbnails={thumbnails}
      activeIndex={activeIndex}
      busy={!canLeave}
      onPhoto={(index) => index !== activeIndex && onShow(index)}
      onDone={onDone}
    />
  );

  return (
    <EditorLayout panel={panel}>
      {isSingle ? (
        <EditorHeader title={translate('mediaEditor.tools.crop')} onCancel={onCancel} />
      ) : (
        <EditorTopBar current={activeIndex + 1} total={thumbnails.length} onBack={onCancel} />
      )}
      <View
        testID="image-cropper-surface"
        style={{
          flex: 1,
          alignItems: 'center',
          justifyContent: 'center',
          padding: Space.xl,
          backgroundColor: EditorColors.stage,
        }}
      >
        {hasFailed ? (
          <EditorText accessibilityRole="alert" color="danger" style={{ textAlign: 'center' }}>
            {translate('mediaEditor.sourceFailed')}
          </EditorText>
        ) : (
          <Loader color={EditorColors.text} />
        )}
      </View>
    </EditorLayout>
  );
}
