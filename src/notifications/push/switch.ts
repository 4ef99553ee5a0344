import AsyncStorage from '@react-native-async-storage/async-storage';

const SWITCH_KEY = 'brivola.pushEnabled';

/** The switch belongs to the device and holds for every account used on it. */
export const getPushEnabled = async () =>
  (await AsyncStorage.getItem(SWITCH_KEY).catch(() => null)) !== 'false';

export const setPushEnabled = (enabled: boolean) =>
  AsyncStorage.setItem(SWITCH_KEY, String(enabled)).catch(() => {});
