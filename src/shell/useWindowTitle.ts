import { useNavigationContainerRef } from 'expo-router';
import { useEffect } from 'react';

import { nameWindow } from './window';

type Titles = { title?: string; windowTitle?: string };

const nameAfter = (options: Titles = {}) => nameWindow(options.windowTitle ?? options.title);

/** The browser's tab takes the title of the screen on show. */
export function useWindowTitle() {
  const navigation = useNavigationContainerRef();
  useEffect(() => {
    const nameAfterCurrent = () => nameAfter(navigation.getCurrentOptions());
    if (navigation.isReady()) nameAfterCurrent();
    const listeners = [
      navigation.addListener('ready', nameAfterCurrent),
      // A new screen tells of its options before it can be asked for them.
      navigation.addListener('options', ({ data }) => nameAfter(data.options)),
    ];
    return () => listeners.forEach((stop) => stop());
  }, [navigation]);
}
