import Animated, { useAnimatedStyle, withTiming } from 'react-native-reanimated';

import { useKeyboardInset } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { Motion, Space } from '@/ui/tokens';

import { EditorTextField, TEXT_FIELD_HEIGHT } from '../chrome/EditorTextField';
import { EditorTextSheet, inOneLine } from '../chrome/EditorTextSheet';
import { BAR_HEIGHT, EditorColors, PANEL_HEIGHT } from '../editor-theme';
import { closeSheet, sheetChanged, sheetText, submitText } from './text-sheet';
import type { EditorSession } from './useEditorSession';
import type { TextTool } from './useTextTool';

const MAX_TEXT_LENGTH = 180;
const MAX_TAG_LENGTH = 40;

/** The field rests in the text tool's panel, just under its header. */
const FIELD_BOTTOM = PANEL_HEIGHT - BAR_HEIGHT - Space.xs - TEXT_FIELD_HEIGHT;

/** The text tool's field, which rises with the keyboard. */
export function FloatingTextField({ text }: { text: TextTool }) {
  const { translate } = useTranslate();
  const rise = Math.max(0, useKeyboardInset() - FIELD_BOTTOM);
  const lift = useAnimatedStyle(() => ({
    transform: [{ translateY: withTiming(-rise, { duration: Motion.base }) }],
  }));
  return (
    <Animated.View
      testID="media-editor-text-field"
      style={[
        {
          position: 'absolute',
          left: 0,
          right: 0,
          bottom: FIELD_BOTTOM,
          paddingLeft: Space.lg,
          paddingRight: Space.sm,
          backgroundColor: EditorColors.panel,
        },
        lift,
      ]}
    >
      <EditorTextField
        inputRef={text.field}
        // A browser would drop the line breaks, and with them the room between words.
        value={process.env.EXPO_OS === 'web' ? inOneLine(text.text) : text.text}
        placeholder={translate('mediaEditor.text.placeholder')}
        maxLength={MAX_TEXT_LENGTH}
        onFocus={text.begin}
        onChangeText={text.type}
        onBlur={text.commitComposing}
        onCommit={text.commitComposing}
      />
    </Animated.View>
  );
}

/** The sheet in which tags, and texts outside the text tool, are typed. */
export function TypingSheet({ session }: { session: EditorSession }) {
  const { translate } = useTranslate();
  const { state, store, measureTagText } = session;
  const isTag = state.sheet?.kind === 'tag';
  return (
    <EditorTextSheet
      visible={state.sheet !== null}
      initialText={sheetText(state)}
      placeholder={translate(
        isTag ? 'mediaEditor.tag.placeholder' : 'mediaEditor.text.placeholder',
      )}
      maxLength={isTag ? MAX_TAG_LENGTH : MAX_TEXT_LENGTH}
      multiline={!isTag}
      onChangeText={(text) =>
        store.update((current) => sheetChanged(current, text, measureTagText))
      }
      onCancel={() => store.update(closeSheet)}
      onSubmit={(text) => store.update((current) => submitText(current, text))}
    />
  );
}
