import type { AccessibilityActionEvent, AccessibilityProps } from 'react-native';

interface Adjustable {
  label: string;
  value: number;
  minimum: number;
  maximum: number;
  onStep: (direction: 1 | -1) => void;
}

const KEYS: Record<string, 1 | -1> = {
  ArrowRight: 1,
  ArrowUp: 1,
  ArrowLeft: -1,
  ArrowDown: -1,
};

/** A value that screen readers, and arrow keys in the browser, can raise and lower. */
export function adjustableProps({ label, value, minimum, maximum, onStep }: Adjustable) {
  // Phones take whole numbers only, and stop the app for anything else.
  const isWhole = [minimum, maximum, value].every(Number.isInteger);
  const told = (number: number) => Math.round(isWhole ? number : 100 * number);
  const props: AccessibilityProps = {
    accessible: true,
    accessibilityRole: 'adjustable',
    accessibilityLabel: label,
    accessibilityValue: { min: told(minimum), max: told(maximum), now: told(value) },
    accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
    onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) =>
      onStep(nativeEvent.actionName === 'increment' ? 1 : -1),
  };
  if (process.env.EXPO_OS !== 'web') return props;
  return {
    ...props,
    role: 'slider' as const,
    tabIndex: 0 as const,
    'aria-valuemin': told(minimum),
    'aria-valuemax': told(maximum),
    'aria-valuenow': told(value),
    onKeyDown: (event: { key: string; preventDefault: () => void }) => {
      const direction = KEYS[event.key];
      if (!direction) return;
      event.preventDefault();
      onStep(direction);
    },
  };
}
