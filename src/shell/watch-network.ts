import NetInfo from '@react-native-community/netinfo';

// Only the connection counts; the monitor would otherwise keep calling a stranger's server on iOS.
NetInfo.configure({ reachabilityShouldRun: () => false });

/** Tells whether the device is connected, at once and on every change; the answer ends that. */
export const watchNetwork = (report: (isOnline: boolean) => void) =>
  NetInfo.addEventListener(({ isConnected }) => report(isConnected === true));
