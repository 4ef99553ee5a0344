import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';

import { useTranslate } from '@/ui/i18n';
import { Control, Radius, rung, Space, TypeWeight } from '@/ui/tokens';

import { EditorColors, EditorType } from '../editor-theme';
import { EditorPressable } from './EditorPressable';
import { EditorTabs } from './EditorTabs';

const SECTIONS = ['recommended', 'decorations', 'emoji'] as const;
type Section = (typeof SECTIONS)[number];

const RECOMMENDED_EMOJIS = 8;

const EMOJIS_SHOWN: Record<Section, number> = {
  recommended: RECOMMENDED_EMOJIS,
  decorations: 0,
  emoji: Infinity,
};

const CELL = {
  width: '25%',
  height: 72,
  alignItems: 'center',
  justifyContent: 'center',
} as const;

type EditorStickerTrayProps = {
  emojis: readonly string[];
  badges: readonly { id: string; label: string }[];
  /** Receives "emoji:" and the glyph, or "badge:" and the badge's id. */
  onPick: (sticker: string) => void;
  disabled?: boolean;
};

export function EditorStickerTray({
  emojis,
  badges,
  onPick,
  disabled = false,
}: EditorStickerTrayProps) {
  const { translate } = useTranslate();
  const [section, setSection] = useState<Section>('recommended');

  const cell = (sticker: string, label: string) => ({
    label,
    disabled,
    onPress: () => onPick(sticker),
    testID: `media-editor-sticker-${sticker}`,
    style: CELL,
  });

  return (
    <View style={{ flex: 1, backgroundColor: EditorColors.tray }}>
      <View style={{ paddingHorizontal: Space.lg }}>
        <EditorTabs
          tabs={SECTIONS}
          value={section}
          label={(tab) => translate(`mediaEditor.sticker.${tab}`)}
          onChange={setSection}
        />
      </View>
      <ScrollView
        contentContainerStyle={{
          flexDirection: 'row',
          flexWrap: 'wrap',
          paddingHorizontal: Space.sm,
          paddingBottom: Space.lg,
        }}
      >
        {section !== 'emoji' &&
          badges.map(({ id, label }) => (
            <EditorPressable key={id} {...cell(`badge:${id}`, label)}>
              <BadgeChip label={label} />
            </EditorPressable>
          ))}
        {emojis.slice(0, EMOJIS_SHOWN[section]).map((glyph) => (
          <EditorPressable key={glyph} {...cell(`emoji:${glyph}`, glyph)}>
            <Text style={[rung('numeral', 'plain'), { color: EditorColors.text }]}>{glyph}</Text>
          </EditorPressable>
        ))}
      </ScrollView>
    </View>
  );
}

function BadgeChip({ label }: { label: string }) {
  return (
    <View
      style={{
        minWidth: 72,
        height: Control.sm,
        paddingHorizontal: Space.sm,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: Radius.pill,
        borderWidth: 1,
        borderColor: EditorColors.control,
        backgroundColor: EditorColors.control,
      }}
    >
      <Text
        numberOfLines={1}
        style={{
          fontSize: EditorType.caption,
          fontWeight: TypeWeight.semibold,
          color: EditorColors.textMuted,
        }}
      >
        {label}
      </Text>
    </View>
  );
}
