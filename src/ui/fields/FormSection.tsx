import type { ReactNode } from 'react';
import { Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { useTheme } from '../theme';
import { Layout, Radius, Space, UpperCaption } from '../tokens';

type FormSectionProps = {
  title?: string;
  headerRight?: ReactNode;
  /** A field of the section is in error. */
  invalid?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** The card around the fields of one section of a form. */
export function FormSection({
  title,
  headerRight,
  invalid = false,
  style,
  children,
}: FormSectionProps) {
  const theme = useTheme();
  return (
    <View
      style={[
        {
          borderWidth: 1,
          borderRadius: Radius.lg,
          paddingHorizontal: Space.lg,
          paddingVertical: Space.sm,
          borderColor: invalid ? theme.danger : theme.border,
          backgroundColor: theme.surface,
        },
        style,
      ]}
    >
      {!!(title || headerRight) && (
        <View style={{ ...Layout.row2, paddingTop: Space.xs, paddingBottom: Space.sm }}>
          <Text
            style={{
              ...UpperCaption,
              flex: 1,
              color: invalid ? theme.danger : theme.textSecondary,
            }}
          >
            {title}
          </Text>
          {headerRight}
        </View>
      )}
      {children}
    </View>
  );
}
