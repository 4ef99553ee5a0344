import { use, useEffect, useEffectEvent, useRef } from 'react';
import { View } from 'react-native';

import { Text } from '../controls/Text';
import { ScrollIntoView } from './scroll-into-view';

/** What went wrong with a form as a whole. */
export function ServerError({ message }: { message?: string | null }) {
  const line = useRef<View>(null);
  const scrollIntoView = use(ScrollIntoView);
  const show = useEffectEvent(() => line.current && scrollIntoView(line.current));

  // The button that was pressed may lie far from it, as in a page's header.
  useEffect(() => {
    if (message) show();
  }, [message]);

  if (!message) return null;
  return (
    <View ref={line} collapsable={false}>
      <Text accessibilityRole="alert" rung="bodySmall" color="danger" scale="form">
        {message}
      </Text>
    </View>
  );
}
