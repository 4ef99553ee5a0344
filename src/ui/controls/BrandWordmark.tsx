import { Image } from 'expo-image';
import { View } from 'react-native';

const ASPECT = 4.816500642673522;

export function BrandWordmark({ size = 27 }: { size?: number }) {
  const height = Math.round(size * 1.11);
  const width = Math.round(height * ASPECT);
  return (
    <View accessible accessibilityRole="header" accessibilityLabel="Brivola">
      <Image
        aria-hidden
        source={require('@assets/brand/wordmark.svg')}
        contentFit="contain"
        style={{ width, height }}
      />
    </View>
  );
}
