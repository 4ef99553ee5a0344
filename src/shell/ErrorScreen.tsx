import type { ErrorBoundaryProps } from 'expo-router';
import { useEffect } from 'react';
import { ScrollView, Text, View } from 'react-native';

import { reportError } from '@/data/crash-reports';
import { queryClient } from '@/data/query-client';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Colors, Control, PressedOpacity, Radius, rung, Space, Type } from '@/ui/tokens';

import { dressWindow, hideSplash } from './window';

const theme = Colors.light;

const COLUMN = { width: '100%', maxWidth: 420, alignSelf: 'center' } as const;

/** Replaces the app when drawing it failed, so it leans on nothing: no theme, no language, no session. */
export function ErrorScreen({ error, retry }: ErrorBoundaryProps) {
  useEffect(() => {
    reportError(error);
    dressWindow({ scheme: 'light', language: 'es-MX' });
    hideSplash();
  }, [error]);

  function tryAgain() {
    // An answer that could not be drawn would fail in the same way again.
    queryClient.clear();
    void retry();
  }

  return (
    <View
      style={{
        flex: 1,
        justifyContent: 'center',
        padding: Space.xl,
        backgroundColor: theme.background,
      }}
    >
      <ScrollView style={[COLUMN, { flexGrow: 0 }]} contentContainerStyle={{ gap: Space.sm }}>
        <Text
          accessibilityRole="header"
          style={[Type.display, { textAlign: 'center', color: theme.accentOnChrome }]}
        >
          Algo salió mal
        </Text>
        <Text style={[Type.body, { lineHeight: 21, textAlign: 'center', color: theme.text }]}>
          Inténtalo de nuevo. Si el problema continúa, contacta a soporte.
        </Text>
      </ScrollView>
      <PlainPressable
        accessibilityRole="button"
        onPress={tryAgain}
        style={({ pressed }) => [
          COLUMN,
          {
            minHeight: Control.lg,
            alignItems: 'center',
            justifyContent: 'center',
            marginTop: Space.xl,
            borderRadius: Radius.pill,
            backgroundColor: theme.tintSolid,
            opacity: pressed ? PressedOpacity.control : 1,
          },
        ]}
      >
        <Text style={[rung('bodyLarge', 'bold'), { color: theme.onTint }]}>Reintentar</Text>
      </PlainPressable>
    </View>
  );
}
