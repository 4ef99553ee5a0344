import { onlineManager } from '@tanstack/react-query';

import { startCrashReports } from '@/data/crash-reports';

import { watchNetwork } from './watch-network';
import { keepSplash } from './window';

keepSplash();
startCrashReports();
onlineManager.setEventListener(watchNetwork);
