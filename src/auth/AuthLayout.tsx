import { Stack } from 'expo-router';
import { useEffect } from 'react';

import { HeaderBackButton, HeaderCloseButton } from '@/ui/controls/HeaderButtons';
import { headerOver, headerStart, useStackOptions } from '@/ui/controls/useStackOptions';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { stackScreenLayout } from '@/ui/states/ScreenCode';
import { FormContentWidth, Motion } from '@/ui/tokens';

import { AuthFrame } from './AuthFrame';
import { forgetPageBelow } from './close-auth';
import { forgetCodeRecipient } from './code/one-time-code';
import { SignupProgressProvider } from './signup/SignupProgress';
import { useCloseWhenSignedIn } from './useCloseWhenSignedIn';

const SCREENS: [name: string, title: TextKey][] = [
  ['login', 'auth.login'],
  ['forgot-password', 'auth.forgotPassword'],
  ['reset-password', 'auth.resetPassword'],
];

const STEPS: [name: string, title: TextKey][] = [
  ['signup', 'auth.signup'],
  ['verify-otp', 'auth.verifyCodeTitle'],
  ['nickname', 'auth.signup'],
  ['set-password', 'auth.signup'],
];

/** The stack of everything that leads to a signed-in account. */
export function AuthLayout() {
  const stackOptions = useStackOptions();
  const { translate } = useTranslate();

  useEffect(() => forgetCodeRecipient, []);
  useEffect(() => forgetPageBelow, []);
  useCloseWhenSignedIn();

  return (
    <SignupProgressProvider>
      <AuthFrame>
        <Stack
          screenLayout={stackScreenLayout}
          screenOptions={{
            ...stackOptions,
            ...headerOver(FormContentWidth),
            // A browser that opens one of the screens directly has no welcome screen beneath it.
            ...headerStart(<HeaderBackButton fallback="/(auth)/welcome" />),
          }}
        >
          <Stack.Screen name="welcome" options={headerStart(<HeaderCloseButton />)} />
          <Stack.Screen
            name="invalid-link"
            options={{ title: '', ...headerStart(<HeaderCloseButton />) }}
          />
          {SCREENS.map(([name, title]) => (
            <Stack.Screen key={name} name={name} options={{ title: translate(title) }} />
          ))}
          {STEPS.map(([name, title]) => (
            <Stack.Screen
              key={name}
              name={name}
              options={{
                title: translate(title),
                animation: 'fade',
                animationDuration: Motion.base,
              }}
            />
          ))}
        </Stack>
      </AuthFrame>
    </SignupProgressProvider>
  );
}
