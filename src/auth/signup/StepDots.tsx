import { useFocusEffect } from 'expo-router';
import { View } from 'react-native';
import Animated, { interpolate, useAnimatedStyle } from 'react-native-reanimated';

import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Radius } from '@/ui/tokens';

import { SIGNUP_STEPS, useProgress, useSignupProgress } from './SignupProgress';

const PITCH = 28;
const SLOT = { width: 20, height: 8 };
const DOT_SIZE = 6;

// Half-way between two slots the pill spans both, so it crawls from one to the next.
const PROGRESS_KEYFRAMES = [0, 0.5, 1, 1.5, 2, 2.5, 3];
const PILL_X_KEYFRAMES = [0, 0, 28, 28, 56, 56, 84];
const PILL_SCALE_KEYFRAMES = [1, 2.4, 1, 2.4, 1, 2.4, 1];

export function StepDots({ step }: { step: number }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const own = useProgress(step);
  const { progress, moveToStep } = useSignupProgress() ?? own;

  useFocusEffect(() => moveToStep(step));

  const pill = useAnimatedStyle(() => ({
    transform: [
      { translateX: interpolate(progress.get(), PROGRESS_KEYFRAMES, PILL_X_KEYFRAMES, 'clamp') },
      { scaleX: interpolate(progress.get(), PROGRESS_KEYFRAMES, PILL_SCALE_KEYFRAMES, 'clamp') },
    ],
  }));

  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={translate('auth.stepIndicator', { current: step, total: SIGNUP_STEPS })}
      aria-valuemin={1}
      aria-valuemax={SIGNUP_STEPS}
      aria-valuenow={step}
      style={{ width: PITCH * (SIGNUP_STEPS - 1) + SLOT.width, height: SLOT.height }}
    >
      {Array.from({ length: SIGNUP_STEPS }, (_, index) => (
        <View
          key={index}
          style={{
            ...SLOT,
            position: 'absolute',
            left: PITCH * index,
            alignItems: 'center',
            justifyContent: 'center',
          }}
        >
          <View
            style={{
              width: DOT_SIZE,
              height: DOT_SIZE,
              borderRadius: Radius.pill,
              backgroundColor: index < step - 1 ? theme.tintSoft : theme.backgroundSelected,
            }}
          />
        </View>
      ))}
      <Animated.View
        style={[
          {
            ...SLOT,
            position: 'absolute',
            borderRadius: Radius.pill,
            backgroundColor: theme.tint,
            transformOrigin: 'left',
          },
          pill,
        ]}
      />
    </View>
  );
}
