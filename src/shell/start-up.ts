import NetInfo from '@react-native-community/netinfo';
import { onlineManager } from '@tanstack/react-query';
import * as SplashScreen from 'expo-splash-screen';

import { startCrashReports } from '@/data/crash-reports';

SplashScreen.preventAutoHideAsync().catch(() => {});

startCrashReports();

onlineManager.setEventListener((setOnline) =>
  NetInfo.addEventListener(({ isConnected }) => setOnline(isConnected === true)),
);
