import type { ReactNode } from 'react';
import { Text, View, type ViewStyle } from 'react-native';

import { Button } from '../controls/Button';
import { Icon, type IconName } from '../controls/Icon';
import { useTheme } from '../theme';
import { Control, Fonts, Radius, Space, Type } from '../tokens';

/** Fills its parent. With `flex: 1` a phone would give it no height where the parent has none of its own. */
const FRAME: ViewStyle = {
  flexGrow: 1,
  flexShrink: 1,
  alignItems: 'center',
  justifyContent: 'center',
  gap: Space.sm,
  padding: Space.xxl,
};

type EmptyStateProps = {
  icon?: IconName;
  /** A picture in place of the icon. */
  illustration?: ReactNode;
  title: string;
  subtitle?: string;
  actionLabel?: string;
  onActionPress?: () => void;
  actionLoading?: boolean;
};

/** What a screen or list shows when it has nothing to show. */
export function EmptyState({
  icon,
  illustration,
  title,
  subtitle,
  actionLabel,
  onActionPress,
  actionLoading = false,
}: EmptyStateProps) {
  const theme = useTheme();
  return (
    <View style={FRAME}>
      {illustration ?? <IconTile icon={icon} size={72} />}
      <StateTitle>{title}</StateTitle>
      {subtitle ? (
        <Text
          style={[Type.body, { lineHeight: 21, textAlign: 'center', color: theme.textSecondary }]}
        >
          {subtitle}
        </Text>
      ) : null}
      {!!actionLabel && onActionPress && (
        <Button
          title={actionLabel}
          variant="secondary"
          loading={actionLoading}
          onPress={onActionPress}
          style={{ marginTop: Space.sm, minHeight: Control.md, paddingVertical: Space.sm }}
        />
      )}
    </View>
  );
}

export function IconTile({ icon, size }: { icon?: IconName; size: number }) {
  const theme = useTheme();
  return (
    <View
      style={{
        width: size,
        height: size,
        alignItems: 'center',
        justifyContent: 'center',
        marginBottom: Space.xs,
        borderRadius: Radius.xl,
        backgroundColor: theme.tintSoft,
      }}
    >
      {icon && <Icon name={icon} size="xl" color={theme.onTintSoft} />}
    </View>
  );
}

export function StateTitle({ children }: { children: string }) {
  const theme = useTheme();
  return (
    <Text style={[Type.title, { fontFamily: Fonts.serif, textAlign: 'center', color: theme.text }]}>
      {children}
    </Text>
  );
}
