import { View } from 'react-native';

import type { IconName } from '@/ui/controls/Icon';
import { useTranslate } from '@/ui/i18n';

import type { EditorTool } from '../catalogue';
import { EditorBottomBlock } from '../chrome/EditorBottomBlock';
import { EditorThumbnailBar, type ThumbnailItem } from '../chrome/EditorThumbnailBar';
import { EditorToolStrip } from '../chrome/EditorToolStrip';
import { BROWSE_PANEL_HEIGHT } from '../editor-theme';

const TOOL_ICONS: Record<EditorTool, IconName> = {
  crop: 'crop-outline',
  text: 'text-outline',
  sticker: 'happy-outline',
  mosaic: 'grid-outline',
  brush: 'brush-outline',
};

type BrowsePanelProps = {
  tools: readonly EditorTool[];
  thumbnails: readonly ThumbnailItem[];
  activeIndex: number;
  busy: boolean;
  /** None while there is no photo to work on. */
  onTool?: (tool: EditorTool) => void;
  onPhoto: (index: number) => void;
  onDone: () => void;
};

/** The bottom of the editor while no tool is open. */
export function BrowsePanel({
  tools,
  thumbnails,
  activeIndex,
  busy,
  onTool,
  onPhoto,
  onDone,
}: BrowsePanelProps) {
  const { translate } = useTranslate();
  return (
    <EditorBottomBlock variant="browse" height={BROWSE_PANEL_HEIGHT}>
      <View style={{ flex: 1, justifyContent: 'space-evenly' }}>
        <EditorToolStrip
          tools={tools.map((tool) => ({
            value: tool,
            label: translate(`mediaEditor.tools.${tool}`),
            icon: TOOL_ICONS[tool],
          }))}
          onChange={(tool) => onTool?.(tool)}
          disabled={busy || !onTool}
        />
        <EditorThumbnailBar
          items={thumbnails}
          value={activeIndex}
          onChange={onPhoto}
          onDone={onDone}
          busy={busy}
        />
      </View>
    </EditorBottomBlock>
  );
}
