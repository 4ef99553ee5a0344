import { Text, View } from 'react-native';

import { useTranslate } from '@/ui/i18n';
import { Layout, MaxFontScale, Radius } from '@/ui/tokens';

import { EditorPressable } from '../chrome/EditorPressable';
import { EditorColors } from '../editor-theme';
import { TAG } from '../scene/tags';

/** Invites to add the first tag, in the shape of one; `unit` is a tag's size on the stage. */
export function TagPrompt({ unit, onPress }: { unit: number; onPress: () => void }) {
  const { translate } = useTranslate();
  const plate = unit * TAG.plate;
  const line = Math.max(1, unit * TAG.hairline);
  return (
    <View pointerEvents="box-none" style={Layout.fillCentered}>
      <EditorPressable
        label={translate('mediaEditor.tag.add')}
        onPress={onPress}
        testID="media-editor-tag-add"
        style={{ flexDirection: 'row', alignItems: 'center', minHeight: Math.max(34, plate) }}
      >
        <View
          style={{
            width: 2 * unit * TAG.dot,
            height: 2 * unit * TAG.dot,
            borderRadius: Radius.pill,
            borderWidth: line,
            borderColor: EditorColors.onPhoto,
            backgroundColor: EditorColors.accent,
          }}
        />
        <View
          style={{
            width: unit * TAG.leader,
            height: line,
            backgroundColor: EditorColors.accent,
          }}
        />
        <View
          style={{
            height: plate,
            justifyContent: 'center',
            paddingHorizontal: unit * TAG.padding,
            borderRadius: Radius.pill,
            backgroundColor: EditorColors.tagPrompt,
          }}
        >
          <Text
            numberOfLines={1}
            maxFontSizeMultiplier={MaxFontScale.chrome}
            style={{
              fontSize: unit * TAG.font,
              lineHeight: plate,
              color: EditorColors.text,
            }}
          >
            {translate('mediaEditor.tag.add')}
          </Text>
        </View>
      </EditorPressable>
    </View>
  );
}
