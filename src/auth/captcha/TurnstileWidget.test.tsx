import { injectJavaScript } from '../testing/surroundings';

import { runInNewContext } from 'node:vm';

import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Dimensions } from 'react-native';

import { Button } from '@/ui/controls/Button';

import { button, captchaPage, passCaptcha, postFromCaptcha, press } from '../testing/person';
import { TurnstileWidget } from './TurnstileWidget';
import { useCaptcha } from './useCaptcha';

function Guarded({ action }: { action?: string }) {
  const { widgetProps, pending, reset } = useCaptcha(action);
  return (
    <>
      <TurnstileWidget {...widgetProps} />
      <Button title="Send" disabled={pending} onPress={reset} />
    </>
  );
}

/** Runs the script of the page as the web view does, with a stand-in for the service's own. */
function runPage(turnstile = { render: jest.fn().mockReturnValue('w1'), reset: jest.fn() }) {
  const script = { src: '', onerror() {} };
  const window = {
    turnstile,
    onloadTurnstileCallback() {},
    ReactNativeWebView: { postMessage: (data: string) => postFromCaptcha(JSON.parse(data)) },
  };
  const page = { window, document: { createElement: () => script, head: { appendChild() {} } } };
  runInNewContext(/<script>(.*?)<\/script>/s.exec(captchaPage().props.source.html)![1]!, page);
  function load() {
    window.onloadTurnstileCallback();
    return turnstile.render.mock.lastCall[1];
  }
  return { page, script, turnstile, load };
}

const failure = (code: string) =>
  screen.queryByText(`We couldn't load the security check. Code: ${code}.`);

test('a token opens the button for one request, and the same widget makes the next', async () => {
  render(<Guarded action="login" />);
  const { page, script, turnstile, load } = runPage();
  expect(script.src).toMatch(/\?onload=onloadTurnstileCallback&render=explicit$/);
  const options = load();
  expect(options).toMatchObject({ action: 'login', size: 'flexible' });
  expect(button('Send')).toBeDisabled();

  options.callback('first');
  await press('Send');
  expect(button('Send')).toBeDisabled();
  runInNewContext(injectJavaScript.mock.lastCall[0], page);
  expect(turnstile.reset).toHaveBeenCalledWith('w1');
});

test.each([
  ['error-callback', 300010, '300010'],
  ['error-callback', undefined, 'challenge-error'],
  ['timeout-callback', undefined, 'timeout'],
  ['unsupported-callback', undefined, 'unsupported'],
])('%s with %s takes the token and shows %s until there is a new one', (name, reason, code) => {
  render(<Guarded />);
  const options = runPage().load();
  options.callback('first');
  options[name](reason);
  expect(button('Send')).toBeDisabled();
  options['expired-callback']();
  expect(failure(code)).toBeTruthy();
  options.callback('second');
  expect(failure(code)).toBeNull();
});

test('a widget, a script or a page that fails is loaded anew on request', async () => {
  render(<Guarded />);
  const broken = jest.fn(() => {
    throw new Error('No container');
  });
  for (const [code, fail] of [
    ['render-error', () => runPage({ render: broken, reset: jest.fn() }).load()],
    ['load-error', () => runPage().script.onerror()],
    ['webview-load', () => fireEvent(captchaPage(), 'error')],
  ] as const) {
    const before = captchaPage();
    fail();
    expect(failure(code)).toBeTruthy();
    await press('Retry security check');
    expect(failure(code)).toBeNull();
    expect(captchaPage() === before).toBe(false);
  }
});

test('what is no message of the page changes nothing; an expiry takes the token silently', async () => {
  render(<Guarded />);
  await passCaptcha('first');
  for (const data of ['not JSON', 'null', '{"type":"token","token":""}', '{"type":"other"}']) {
    fireEvent(captchaPage(), 'message', { nativeEvent: { data } });
  }
  expect(button('Send')).toBeEnabled();
  postFromCaptcha({ type: 'expired' });
  expect(button('Send')).toBeDisabled();
  expect(screen.queryByText(/security check/)).toBeNull();
});

test('an action cannot end the script of the page', () => {
  render(<Guarded action="</script><script>alert(1)" />);
  expect(runPage().load().action).toBe('</script><script>alert(1)');
});

test.each([
  [347, 'compact', 140],
  [348, 'flexible', 65],
])('a window %i wide gets the %s challenge', (width, size, height) => {
  render(<Guarded />);
  act(() => Dimensions.set({ window: { ...Dimensions.get('window'), width } }));
  expect(runPage().load()).toMatchObject({ size, action: 'auth' });
  expect(captchaPage()).toHaveStyle({ height });
});
