import 'react-native-gesture-handler/jestSetup';

import { patience } from '../scripts/machine';

jest.setTimeout(patience(180_000));

require('react-native-reanimated').setUpTests();

// Node 20 has none, and the backend client looks for it.
globalThis.WebSocket ??= require('ws');

jest.mock('@react-native-async-storage/async-storage', () =>
  require('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);

jest.mock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);

jest.mock('expo-crypto', () => jest.requireActual('node:crypto'));

// Icons wait for their font, and would redraw after the test has ended.
jest.mock('expo-font', () => ({ ...jest.requireActual('expo-font'), isLoaded: () => true }));

// Loading the crash reporter starts a timer that never ends, and the test run with it.
jest.mock('@sentry/react-native', () => ({
  init() {},
  wrap: (root: unknown) => root,
  reactNavigationIntegration: () => ({ registerNavigationContainer() {} }),
  captureException() {},
  captureMessage() {},
}));
