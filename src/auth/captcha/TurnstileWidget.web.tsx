import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import { useWindowDimensions, View } from 'react-native';

import { settings } from '@/settings';
import { useResolvedColorScheme } from '@/ui/theme';

import { CaptchaPlaceholder } from './CaptchaPlaceholder';
import { useChallenge, type TurnstileWidgetProps } from './challenge';
import { getTurnstileWidgetHeight, getTurnstileWidgetSize, TURNSTILE_WEB_SCRIPT_URL } from './page';
import { TurnstileError } from './TurnstileError';

type Turnstile = {
  render: (container: HTMLElement, options: object) => string;
  reset: (widgetId: string) => void;
  remove: (widgetId: string) => void;
};

// A browser waits for minutes on a connection that has stalled.
const LONGEST_LOAD_MS = 20_000;

let script: Promise<Turnstile> | null = null;

function loadTurnstile() {
  script ??= new Promise((resolve, reject) => {
    const element = document.createElement('script');
    element.src = TURNSTILE_WEB_SCRIPT_URL;
    element.async = true;
    const patience = setTimeout(giveUp, LONGEST_LOAD_MS);
    function giveUp() {
      clearTimeout(patience);
      element.onload = element.onerror = null;
      element.remove();
      script = null;
      reject(new Error('load-error'));
    }
    element.onerror = giveUp;
    element.onload = () => {
      clearTimeout(patience);
      resolve((window as unknown as { turnstile: Turnstile }).turnstile);
    };
    document.head.append(element);
  });
  return script;
}

/** The captcha in the page itself. */
export function TurnstileWidget({ ref, action = 'auth', onToken }: TurnstileWidgetProps) {
  const size = getTurnstileWidgetSize(useWindowDimensions().width);
  const theme = useResolvedColorScheme();
  const container = useRef<HTMLDivElement>(null);
  const resetWidget = useRef<() => void>(null);
  const { errorCode, hasAnswered, attempt, receive, clear, retry } = useChallenge(onToken);
  const onMessage = useEffectEvent(receive);

  useEffect(() => {
    let isShown = true;
    let remove: (() => void) | undefined;
    const fail = (code?: string) => onMessage({ type: 'error', code });

    async function show() {
      const turnstile = await loadTurnstile();
      if (!isShown || !container.current) return;
      const widgetId = turnstile.render(container.current, {
        sitekey: settings.captchaSiteKey,
        size,
        action,
        theme,
        callback: (token: string) => onMessage({ type: 'token', token }),
        'expired-callback': () => onMessage({ type: 'expired' }),
        'error-callback': (code?: unknown) => fail(code ? String(code) : undefined),
        'timeout-callback': () => fail('timeout'),
        'unsupported-callback': () => fail('unsupported'),
      });
      resetWidget.current = () => turnstile.reset(widgetId);
      remove = () => turnstile.remove(widgetId);
    }

    show().catch((error: Error) => {
      if (isShown) fail(error.message === 'load-error' ? 'load-error' : 'render-error');
    });
    return () => {
      isShown = false;
      resetWidget.current = null;
      remove?.();
    };
  }, [size, action, theme, attempt]);

  useImperativeHandle(ref, () => ({
    reset() {
      clear();
      resetWidget.current?.();
    },
  }));

  return (
    <View style={{ minHeight: getTurnstileWidgetHeight(size), justifyContent: 'center' }}>
      {!hasAnswered && <CaptchaPlaceholder />}
      <div
        ref={container}
        style={{ position: 'relative', alignSelf: size === 'compact' ? 'center' : 'stretch' }}
      />
      {errorCode && <TurnstileError code={errorCode} onRetry={retry} />}
    </View>
  );
}
