import { useState } from 'react';
import { View } from 'react-native';

import { useActiveLocation } from '@/data/location/active-location';
import { Icon } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Control, Layout, PressedOpacity, Radius, Space } from '@/ui/tokens';

/** The centre of a radius, and the way to move it to where the device is. */
export function CurrentLocationRow() {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { location, detectDeviceLocation } = useActiveLocation();
  const [detection, setDetection] = useState<'idle' | 'running' | 'failed'>('idle');
  const isDetecting = detection === 'running';

  async function detect() {
    setDetection('running');
    const isFound = await detectDeviceLocation().catch(() => false);
    setDetection(isFound ? 'idle' : 'failed');
  }

  return (
    <View style={{ gap: Space.sm, paddingVertical: Space.md, paddingHorizontal: Space.lg }}>
      <View style={[Layout.row2, { gap: Space.md }]}>
        <View
          style={{
            alignItems: 'center',
            justifyContent: 'center',
            width: Control.sm,
            height: Control.sm,
            borderRadius: Radius.pill,
            backgroundColor: theme.tintSoft,
          }}
        >
          <Icon name="location" color={theme.tint} />
        </View>
        <View style={Layout.textColumn}>
          <Text rung="caption" weight="medium" color="textSecondary" scale="chrome">
            {translate('search.area.currentLocation')}
          </Text>
          <Text rung="bodyStrong" scale="chrome" numberOfLines={1}>
            {location.label || translate('location.myLocation')}
          </Text>
        </View>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={translate('search.area.refreshLocation')}
          aria-busy={isDetecting}
          disabled={isDetecting}
          onPress={() => void detect()}
          style={[
            Layout.row1,
            { minHeight: Control.md, opacity: isDetecting ? PressedOpacity.control : 1 },
          ]}
        >
          {isDetecting ? (
            <Loader size={17} />
          ) : (
            <Icon name="locate-outline" size="sm" color={theme.tint} />
          )}
          <Text rung="labelStrong" color="accentOnChrome" scale="chrome">
            {translate('search.area.refreshLocation')}
          </Text>
        </Pressable>
      </View>
      {detection === 'failed' && (
        <Text accessibilityRole="alert" rung="label" color="danger" style={{ textAlign: 'center' }}>
          {translate('location.permissionDenied')}
        </Text>
      )}
    </View>
  );
}
