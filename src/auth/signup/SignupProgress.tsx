import { createContext, use, type ReactNode } from 'react';
import {
  ReduceMotion,
  useSharedValue,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';

import { clamp } from '@/ui/clamp';
import { Easings, Motion } from '@/ui/tokens';

export const SIGNUP_STEPS = 4;

// So small a move stays with reduced motion: it is what tells that the step has changed.
const MOVE = { duration: Motion.base, easing: Easings.enter, reduceMotion: ReduceMotion.Never };

type SignupProgress = {
  /** Position of the current step's pill, from 0 on the first step to 3 on the last. */
  progress: SharedValue<number>;
  moveToStep: (step: number) => void;
  directionTo: (step: number) => 1 | -1;
};

const SignupProgressContext = createContext<SignupProgress | null>(null);

export const useSignupProgress = () => use(SignupProgressContext);

/** The pill's position; setting it again replaces a move that is still running. */
export function useProgress(initialStep: number): SignupProgress {
  const progress = useSharedValue(initialStep - 1);
  return {
    progress,
    moveToStep(step) {
      const position = clamp(step - 1, 0, SIGNUP_STEPS - 1);
      progress.set(withTiming(position, MOVE));
    },
    directionTo: (step) => (step - 1 >= progress.get() ? 1 : -1),
  };
}

/** How far the sign-up has come, for as long as the auth stack is open. */
export function SignupProgressProvider({ children }: { children: ReactNode }) {
  return <SignupProgressContext value={useProgress(1)}>{children}</SignupProgressContext>;
}
