import { StyleSheet, View, type ViewStyle } from 'react-native';

import { Photo } from '@/data/media/Photo';
import type { MediaDraft } from '@/media-editor/media-drafts';
import { Icon } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { Pressable } from '@/ui/controls/Pressable';
import { Rail } from '@/ui/controls/Rail';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

const TILE = 72;

const BADGE: ViewStyle = {
  position: 'absolute',
  width: 20,
  height: 20,
  alignItems: 'center',
  justifyContent: 'center',
  borderRadius: Radius.pill,
};

type PhotoStripProps = {
  drafts: MediaDraft[];
  position: number;
  onSelect: (position: number) => void;
  onMove: (step: -1 | 1) => void;
};

/** The photos in the order in which they will be sent, and the keys that change it. */
export function PhotoStrip({ drafts, position, onSelect, onMove }: PhotoStripProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const badge = [BADGE, { backgroundColor: theme.tintSolid }];

  return (
    <View style={{ gap: Space.xs, paddingTop: Space.md }}>
      <Rail
        style={{ flexGrow: 0, height: TILE }}
        contentContainerStyle={{ gap: Space.sm, paddingHorizontal: Space.lg }}
      >
        {drafts.map((draft, at) => (
          <Pressable
            key={draft.id}
            accessibilityRole="button"
            accessibilityLabel={translate('mediaEditor.photoNumber', { number: at + 1 })}
            aria-pressed={at === position}
            onPress={() => onSelect(at)}
            style={{
              width: TILE,
              height: TILE,
              overflow: 'hidden',
              borderWidth: 2,
              borderColor: at === position ? theme.tint : theme.border,
              borderRadius: Radius.sm,
              backgroundColor: theme.photoWell,
            }}
          >
            <Photo uri={draft.image.uri} style={StyleSheet.absoluteFill} />
            <View style={[badge, { top: Space.xs, left: Space.xs }]}>
              <Text rung="micro" color="onTint" allowFontScaling={false}>
                {at + 1}
              </Text>
            </View>
            {draft.edited && (
              <View style={[badge, { right: Space.xs, bottom: Space.xs }]}>
                <Icon name="create" size="xs" color={theme.onTint} />
              </View>
            )}
          </Pressable>
        ))}
      </Rail>
      <View style={[Layout.row2, { justifyContent: 'center' }]}>
        <IconButton
          icon="arrow-back"
          size="sm"
          accessibilityLabel={translate('mediaEditor.moveEarlier')}
          disabled={position === 0}
          onPress={() => onMove(-1)}
        />
        <Text rung="caption" color="textSecondary" style={{ width: 150, textAlign: 'center' }}>
          {translate('mediaEditor.sendOrder')}
        </Text>
        <IconButton
          icon="arrow-forward"
          size="sm"
          accessibilityLabel={translate('mediaEditor.moveLater')}
          disabled={position >= drafts.length - 1}
          onPress={() => onMove(1)}
        />
      </View>
    </View>
  );
}
