import { Text, View } from 'react-native';

import { useTranslate } from '@/ui/i18n';
import { Layout, MaxFontScale, Radius } from '@/ui/tokens';

import { EditorPressable } from '../chrome/EditorPressable';
import { EditorColors } from '../editor-theme';
import { TAG } from '../scene/tags';

type TagPromptProps = {
  /** A tag's size on the stage. */
  unit: number;
  disabled: boolean;
  onPress: () => void;
};

/** Invites to add the first tag, in the shape of one. */
export function TagPrompt({ unit, disabled, onPress }: TagPromptProps) {
  const { translate } = useTranslate();
  const plate = unit * TAG.plate;
  const line = Math.max(1, unit * TAG.hairline);
  return (
    <View pointerEvents="box-none" style={Layout.fillCentered}>
      <EditorPressable
        label={translate('mediaEditor.tag.add')}
        disabled={disabled}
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
