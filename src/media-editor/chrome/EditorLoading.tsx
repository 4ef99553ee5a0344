import { View } from 'react-native';

import { Loader } from '@/ui/controls/Loader';
import { useTranslate } from '@/ui/i18n';
import { Layout, Space } from '@/ui/tokens';

import { EditorColors } from '../editor-theme';
import { EditorHeader } from './EditorHeader';
import { EditorText } from './EditorText';

/** Stands in for the editor while its code arrives. */
export function EditorLoading({ onCancel }: { onCancel: () => void }) {
  const { translate } = useTranslate();
  return (
    <View style={{ flex: 1 }}>
      <View style={[Layout.fillCentered, { gap: Space.lg }]}>
        <Loader color={EditorColors.text} />
        <EditorText size="caption" color="textMuted">
          {translate('mediaEditor.loading')}
        </EditorText>
      </View>
      <EditorHeader title={translate('mediaEditor.editTitle')} onCancel={onCancel} />
    </View>
  );
}
