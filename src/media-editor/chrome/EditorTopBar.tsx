import { View } from 'react-native';

import { Icon } from '@/ui/controls/Icon';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { BAR_HEIGHT, EditorColors, EditorIcon } from '../editor-theme';
import { EditorPressable } from './EditorPressable';
import { EditorText } from './EditorText';

const SLOT = { width: 52, height: 52, alignItems: 'center', justifyContent: 'center' } as const;

type EditorTopBarProps = {
  /** Position of the shown photo, from 1. */
  current: number;
  total: number;
  onBack?: () => void;
  onAddTag?: () => void;
};

export function EditorTopBar({ current, total, onBack, onAddTag }: EditorTopBarProps) {
  const { translate } = useTranslate();
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-between',
        height: BAR_HEIGHT,
        backgroundColor: EditorColors.backdrop,
      }}
    >
      {onBack ? (
        <EditorPressable
          label={translate('common.back')}
          hitSlop={Space.sm}
          onPress={onBack}
          style={SLOT}
        >
          <Icon name="chevron-back" size={EditorIcon.lg} color={EditorColors.text} />
        </EditorPressable>
      ) : (
        <View style={SLOT} />
      )}
      <EditorText size="title" weight="semibold">
        {`${current}/${total}`}
      </EditorText>
      {onAddTag ? (
        <EditorPressable
          label={translate('mediaEditor.tag.add')}
          onPress={onAddTag}
          testID="media-editor-tag-add"
          style={SLOT}
        >
          <Icon name="pricetag-outline" size={EditorIcon.sm} color={EditorColors.text} />
        </EditorPressable>
      ) : (
        <View style={SLOT} />
      )}
    </View>
  );
}
