import { Image } from 'expo-image';
import { View } from 'react-native';

import wordmark from '@assets/brand/wordmark.svg';

const ASPECT = 4.816500642673522;

export function BrandWordmark({ size = 27 }: { size?: number }) {
  const height = Math.round(size * 1.11);
  const width = Math.round(height * ASPECT);
  return (
    <View accessible accessibilityRole="header" accessibilityLabel="Brivola">
      <Image aria-hidden source={wordmark} contentFit="contain" style={{ width, height }} />
    </View>
  );
}
