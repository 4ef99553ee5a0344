import type { ErrorBoundaryProps } from 'expo-router';
import { useEffect } from 'react';
import { Pressable, ScrollView, Text } from 'react-native';

import { reportError } from '@/data/crash-reports';
import { Colors, Control, Layout, Radius, rung, Space, Type } from '@/ui/tokens';

const theme = Colors.light;

/** Replaces the app when drawing it failed, so it leans on nothing: no theme, no language, no session. */
export function ErrorScreen({ error, retry }: ErrorBoundaryProps) {
  useEffect(() => {
    reportError(error);
  }, [error]);

  return (
    <ScrollView
      style={{ flex: 1, backgroundColor: theme.background }}
      contentContainerStyle={[Layout.formPageGrow, { justifyContent: 'center' }]}
    >
      <Text style={[Type.title, { color: theme.accentOnChrome }]}>Algo salió mal</Text>
      <Text style={[Type.body, { color: theme.text }]}>
        Inténtalo de nuevo. Si el problema continúa, contacta a soporte.
      </Text>
      <Pressable
        accessibilityRole="button"
        onPress={retry}
        style={{
          minHeight: Control.lg,
          alignItems: 'center',
          justifyContent: 'center',
          paddingHorizontal: Space.lg,
          borderRadius: Radius.pill,
          backgroundColor: theme.tintSolid,
        }}
      >
        <Text style={[rung('bodyLarge', 'bold'), { color: theme.onTint }]}>Reintentar</Text>
      </Pressable>
    </ScrollView>
  );
}
