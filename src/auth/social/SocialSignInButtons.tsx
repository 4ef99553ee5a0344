import { useEffect, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';

import { reportError } from '@/data/crash-reports';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Space } from '@/ui/tokens';

import { useCloseAuth } from '../close-auth';
import { getSocialSignInErrorCode } from './error-code';
import {
  isAppleSignInAvailable,
  isGoogleSignInAvailable,
  signInWithApple,
  signInWithGoogle,
} from './sign-in';

const PROVIDERS = {
  google: {
    icon: 'logo-google',
    title: 'auth.continueWithGoogle',
    isAvailable: isGoogleSignInAvailable,
    signIn: signInWithGoogle,
  },
  apple: {
    icon: 'logo-apple',
    title: 'auth.continueWithApple',
    isAvailable: isAppleSignInAvailable,
    signIn: signInWithApple,
  },
} as const;

type Provider = keyof typeof PROVIDERS;
const ALL = ['google', 'apple'] as const;

function useAvailableProviders() {
  const [available, setAvailable] = useState<readonly Provider[]>([]);
  useEffect(() => {
    let isShown = true;
    for (const provider of ALL) {
      void PROVIDERS[provider].isAvailable().then((answer) => {
        if (isShown && answer) setAvailable((others) => [...others, provider]);
      });
    }
    return () => {
      isShown = false;
    };
  }, []);
  return ALL.filter((provider) => available.includes(provider));
}

type SocialSignInButtonsProps = { onError: (message: string) => void };

/** Sign-in with the accounts that people have elsewhere; nothing where none works. */
export function SocialSignInButtons({ onError }: SocialSignInButtonsProps) {
  const closeAuth = useCloseAuth();
  const { translate } = useTranslate();
  const available = useAvailableProviders();
  const [busy, setBusy] = useState<Provider | null>(null);

  async function signIn(provider: Provider) {
    setBusy(provider);
    const result = await PROVIDERS[provider].signIn();
    setBusy(null);
    if (result.status === 'success') closeAuth();
    if (result.status !== 'error') return;
    reportError(result.cause, {
      tags: { authProvider: provider, platform: Platform.OS },
      extra: { code: getSocialSignInErrorCode(result.cause) },
    });
    onError(translate('auth.errors.socialFailed'));
  }

  if (available.length === 0) return null;
  return (
    <View style={{ gap: Space.lg }}>
      <View style={Layout.row3}>
        <Rule />
        <Text rung="label" weight="plain" color="textSecondary">
          {translate('auth.orContinueWith')}
        </Text>
        <Rule />
      </View>
      {available.map((provider) => (
        <Button
          key={provider}
          variant="secondary"
          icon={PROVIDERS[provider].icon}
          title={translate(PROVIDERS[provider].title)}
          loading={busy === provider}
          disabled={busy !== null}
          onPress={() => signIn(provider)}
        />
      ))}
    </View>
  );
}

function Rule() {
  const { border } = useTheme();
  return <View style={{ flex: 1, height: StyleSheet.hairlineWidth, backgroundColor: border }} />;
}
