import { ScrollView } from 'react-native';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { Control, Space } from '@/ui/tokens';

import type { EditorTool } from '../catalogue';
import { EditorColors, EditorIcon } from '../editor-theme';
import { EditorPressable } from './EditorPressable';
import { EditorText } from './EditorText';

interface ToolEntry {
  value: EditorTool;
  label: string;
  icon: IconName;
}

type EditorToolStripProps = {
  tools: readonly ToolEntry[];
  onChange: (tool: EditorTool) => void;
  disabled?: boolean;
};

export function EditorToolStrip({ tools, onChange, disabled = false }: EditorToolStripProps) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={{ flexGrow: 0 }}
      contentContainerStyle={{
        flexGrow: 1,
        justifyContent: 'space-around',
        paddingHorizontal: Space.sm,
      }}
    >
      {tools.map(({ value, label, icon }) => (
        <EditorPressable
          key={value}
          label={label}
          disabled={disabled}
          onPress={() => onChange(value)}
          testID={`media-editor-tool-${value}`}
          style={{
            minWidth: 68,
            minHeight: Control.md,
            alignItems: 'center',
            justifyContent: 'center',
            gap: Space.hair,
          }}
        >
          <Icon name={icon} size={EditorIcon.md} color={EditorColors.textMuted} />
          <EditorText size="label" weight="semibold" color="textMuted">
            {label}
          </EditorText>
        </EditorPressable>
      ))}
    </ScrollView>
  );
}
