import { usePathname } from 'expo-router';
import { Text, View } from 'react-native';

import { Layout } from '@/ui/tokens';

/** Stands in for screens that are still to be built; goes with the last of them. */
export function ComingSoonScreen() {
  return (
    <View style={Layout.centered}>
      <Text>{usePathname()}</Text>
    </View>
  );
}
