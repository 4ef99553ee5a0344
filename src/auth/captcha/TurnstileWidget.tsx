import { useImperativeHandle, useRef } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { WebView, type WebViewMessageEvent } from 'react-native-webview';

import { settings } from '@/settings';

import { CaptchaPlaceholder } from './CaptchaPlaceholder';
import { useChallenge, type ChallengeMessage, type TurnstileWidgetProps } from './challenge';
import { buildTurnstileHtml, getTurnstileWidgetHeight, getTurnstileWidgetSize } from './page';
import { TurnstileError } from './TurnstileError';

const ALLOWED_ORIGINS = [
  settings.webOrigin,
  new URL(settings.captchaScriptUrl).origin,
  'about:blank',
  'about:srcdoc',
];

const NEW_CHALLENGE = `
  if (window.turnstile && window.turnstileWidgetId !== undefined) {
    window.turnstile.reset(window.turnstileWidgetId);
  }
  true;`;

function readMessage(text: string): ChallengeMessage | null {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

/** The captcha: a small page in a web view, and why it failed if it did. */
export function TurnstileWidget({ ref, action, onToken }: TurnstileWidgetProps) {
  const size = getTurnstileWidgetSize(useWindowDimensions().width);
  const webView = useRef<WebView>(null);
  const { errorCode, hasAnswered, attempt, receive, clear, retry } = useChallenge(onToken);

  useImperativeHandle(ref, () => ({
    reset() {
      clear();
      webView.current?.injectJavaScript(NEW_CHALLENGE);
    },
  }));

  function handleMessage({ nativeEvent }: WebViewMessageEvent) {
    const message = readMessage(nativeEvent.data);
    if (message) receive(message);
  }

  const failToLoad = () => receive({ type: 'error', code: 'webview-load' });

  return (
    <View>
      {!hasAnswered && <CaptchaPlaceholder />}
      <WebView
        key={`${size}-${attempt}`}
        ref={webView}
        source={{
          html: buildTurnstileHtml({ siteKey: settings.captchaSiteKey, size, action }),
          baseUrl: settings.webOrigin,
        }}
        originWhitelist={ALLOWED_ORIGINS}
        javaScriptEnabled
        domStorageEnabled
        thirdPartyCookiesEnabled
        sharedCookiesEnabled
        scrollEnabled={false}
        showsHorizontalScrollIndicator={false}
        showsVerticalScrollIndicator={false}
        overScrollMode="never"
        bounces={false}
        setBuiltInZoomControls={false}
        onMessage={handleMessage}
        onError={failToLoad}
        onRenderProcessGone={failToLoad}
        onContentProcessDidTerminate={failToLoad}
        renderError={() => <View />}
        containerStyle={{ flex: 0 }}
        style={{
          flex: 0,
          alignSelf: 'stretch',
          height: getTurnstileWidgetHeight(size),
          backgroundColor: 'transparent',
        }}
      />
      {errorCode && <TurnstileError code={errorCode} onRetry={retry} />}
    </View>
  );
}
