import { View } from 'react-native';

import { Icon } from '@/ui/controls/Icon';
import { useTranslate } from '@/ui/i18n';
import { Radius } from '@/ui/tokens';

import { EditorPressable } from '../chrome/EditorPressable';
import { EditorColors } from '../editor-theme';
import type { Point } from '../scene/geometry';
import type { MovableLayer } from '../scene/scene';
import { DELETE_BUTTON } from './selection';

type DeleteButtonProps = {
  kind: MovableLayer['kind'];
  /** In the stage view. */
  center: Point;
  disabled: boolean;
  onPress: () => void;
};

export function DeleteButton({ kind, center, disabled, onPress }: DeleteButtonProps) {
  const { translate } = useTranslate();
  return (
    <EditorPressable
      label={translate(`mediaEditor.${kind}.remove`)}
      disabled={disabled}
      onPress={onPress}
      hitSlop={6}
      testID="media-editor-layer-delete"
      style={{
        position: 'absolute',
        left: center.x - DELETE_BUTTON / 2,
        top: center.y - DELETE_BUTTON / 2,
        width: DELETE_BUTTON,
        height: DELETE_BUTTON,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: Radius.pill,
        backgroundColor: EditorColors.panel,
      }}
    >
      <View testID="media-editor-layer-delete-close">
        <Icon name="close" size="md" color={EditorColors.text} />
      </View>
    </EditorPressable>
  );
}
