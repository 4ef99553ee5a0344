import { focusManager, onlineManager } from '@tanstack/react-query';
import { AppState, Platform } from 'react-native';

import { startCrashReports } from '@/data/crash-reports';

import { fetchLostFonts } from './lost-fonts';
import { watchNetwork } from './watch-network';
import { keepSplash } from './window';

keepSplash();
startCrashReports();
onlineManager.setEventListener(watchNetwork);
fetchLostFonts();

// In a browser the cache follows the tab's visibility by itself.
if (Platform.OS !== 'web') {
  AppState.addEventListener('change', (state) => focusManager.setFocused(state === 'active'));
}
