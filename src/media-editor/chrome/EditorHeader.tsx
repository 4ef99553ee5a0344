import { View } from 'react-native';

import { Loader } from '@/ui/controls/Loader';
import { useTranslate } from '@/ui/i18n';
import { Control, Space } from '@/ui/tokens';

import { BAR_HEIGHT, EditorColors } from '../editor-theme';
import { EditorPressable } from './EditorPressable';
import { EditorText } from './EditorText';

const SLOT = { minWidth: 76, minHeight: Control.md, justifyContent: 'center' } as const;

type EditorHeaderProps = {
  title: string;
  onCancel: () => void;
  onSave?: () => void;
  busy?: boolean;
};

export function EditorHeader({ title, onCancel, onSave, busy = false }: EditorHeaderProps) {
  const { translate } = useTranslate();
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-between',
        height: BAR_HEIGHT,
        paddingHorizontal: Space.lg,
        backgroundColor: EditorColors.panel,
      }}
    >
      <EditorPressable
        label={translate('common.cancel')}
        disabled={busy}
        onPress={onCancel}
        style={SLOT}
      >
        <EditorText weight="semibold">{translate('common.cancel')}</EditorText>
      </EditorPressable>
      <EditorText size="title" weight="bold" numberOfLines={1} style={{ flexShrink: 1 }}>
        {title}
      </EditorText>
      {onSave ? (
        <EditorPressable
          label={translate('common.save')}
          accessibilityState={{ disabled: busy, busy }}
          aria-busy={busy}
          disabled={busy}
          onPress={onSave}
          testID="image-cropper-save"
          style={[SLOT, { alignItems: 'flex-end' }]}
        >
          {busy ? (
            <Loader size={20} color={EditorColors.text} />
          ) : (
            <EditorText weight="semibold" color="accent">
              {translate('common.save')}
            </EditorText>
          )}
        </EditorPressable>
      ) : (
        <View style={SLOT} />
      )}
    </View>
  );
}
