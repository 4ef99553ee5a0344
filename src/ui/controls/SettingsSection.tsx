import { Fragment } from 'react';
import { Text as PlatformText, View } from 'react-native';

import { useHover } from '../device';
import { useTheme } from '../theme';
import { Layout, rung, Space, UpperCaption } from '../tokens';
import { Card } from './Card';
import { Icon, type IconName } from './Icon';
import { PlainPressable } from './PlainPressable';
import { Text } from './Text';

export type SettingsRow = {
  key: string;
  icon: IconName;
  label: string;
  detail?: string;
  tone?: 'danger';
  /** Makes the row tappable; without it the row only informs. */
  onPress?: () => void;
};

type SettingsSectionProps = { title?: string; rows: SettingsRow[]; footer?: string };

/** A titled card of rows with an optional footnote. */
export function SettingsSection({ title, rows, footer }: SettingsSectionProps) {
  const theme = useTheme();
  return (
    <View style={{ gap: Space.sm }}>
      {!!title && (
        <PlatformText
          style={[
            UpperCaption,
            {
              marginHorizontal: Space.hair,
              color: theme.textSecondary,
            },
          ]}
        >
          {title}
        </PlatformText>
      )}
      <Card>
        {rows.map(({ key, ...row }, index) => (
          <Fragment key={key}>
            {index > 0 && <View style={{ height: 1, backgroundColor: theme.border }} />}
            <Row {...row} />
          </Fragment>
        ))}
      </Card>
      {!!footer && (
        <Text
          rung="label"
          weight="medium"
          color="textSecondary"
          leading={1.45}
          scale="form"
          style={{ marginHorizontal: Space.hair }}
        >
          {footer}
        </Text>
      )}
    </View>
  );
}

function Row({ icon, label, detail, tone, onPress }: Omit<SettingsRow, 'key'>) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  const isDanger = tone === 'danger';

  const content = (
    <>
      <Icon name={icon} size="md" color={isDanger ? theme.danger : theme.tint} />
      <View style={Layout.textColumn}>
        <PlatformText
          style={[rung('bodySmall', 'semibold'), { color: isDanger ? theme.danger : theme.text }]}
        >
          {label}
        </PlatformText>
        {detail ? (
          <PlatformText style={[rung('label', 'medium'), { color: theme.textSecondary }]}>
            {detail}
          </PlatformText>
        ) : null}
      </View>
    </>
  );

  if (!onPress) return <View style={ROW}>{content}</View>;
  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [
        ROW,
        { backgroundColor: isHovered || pressed ? theme.tintSoft : undefined },
      ]}
    >
      {content}
      <Icon name="chevron-forward" size="sm" color={theme.textSecondary} />
    </PlainPressable>
  );
}

const ROW = {
  flexDirection: 'row',
  alignItems: 'center',
  gap: Space.md,
  padding: Space.lg,
  // Keeps the browser's focus ring inside the card, which clips its content.
  outlineOffset: -2,
} as const;
