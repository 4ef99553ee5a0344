import { Platform } from 'react-native';

/** Makes a view one element for a screen reader, read out as `label`. Without a label nothing changes. */
export function oneElement(label?: string) {
  if (!label) return null;
  // Browsers ignore the label of an element without a role.
  const role = Platform.OS === 'web' ? ('img' as const) : undefined;
  return { accessible: true, accessibilityLabel: label, role };
}
