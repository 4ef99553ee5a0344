import { Easing } from 'react-native-reanimated';

export const Motion = { quick: 150, base: 240, gentle: 320 } as const;

export const PressedOpacity = { control: 0.72, surface: 0.85 } as const;

export const PressScale = { control: 0.97, surface: 0.985, accent: 0.94 } as const;

export const Easings = {
  enter: Easing.bezier(0.2, 0.8, 0.2, 1),
  exit: Easing.in(Easing.cubic),
  inOut: Easing.inOut(Easing.quad),
  overshoot: Easing.out(Easing.back(1.4)),
} as const;

export const Springs = {
  press: { duration: Motion.quick, dampingRatio: 0.85, overshootClamping: true },
  pop: { duration: Motion.base, dampingRatio: 0.6, overshootClamping: false },
} as const;
