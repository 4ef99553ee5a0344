import { settings } from '@/settings';

type TurnstileSize = 'compact' | 'flexible';

const COMPACT_BELOW = 348;

export const getTurnstileWidgetSize = (windowWidth: number): TurnstileSize =>
  windowWidth < COMPACT_BELOW ? 'compact' : 'flexible';

export const getTurnstileWidgetHeight = (size: TurnstileSize) => (size === 'compact' ? 140 : 65);

export const TURNSTILE_WEB_SCRIPT_URL = `${settings.captchaScriptUrl}?render=explicit`;

/** JSON that cannot end the script it stands in. */
const inScript = (value: unknown) => JSON.stringify(value).replaceAll('<', '\\u003c');

type PageOptions = { siteKey: string; size: TurnstileSize; action?: string };

/** The page for the phone's web view: it runs the challenge and posts what comes of it. */
export function buildTurnstileHtml({ siteKey, size, action = 'auth' }: PageOptions): string {
  const height = getTurnstileWidgetHeight(size);
  const scriptUrl = `${settings.captchaScriptUrl}?onload=onloadTurnstileCallback&render=explicit`;
  return `<!DOCTYPE html>
<html>
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1">
<style>
html, body { margin: 0; padding: 0; width: 100%; height: ${height}px; overflow: hidden; background: transparent; }
#widget { display: flex; justify-content: center; width: 100%; height: ${height}px; overflow: hidden; }
#widget iframe { display: block; }
</style>
</head>
<body>
<div id="widget"></div>
<script>
function post(message) { window.ReactNativeWebView.postMessage(JSON.stringify(message)); }
function fail(code) { post({ type: 'error', code: code }); }
window.onloadTurnstileCallback = function () {
  try {
    var options = ${inScript({ sitekey: siteKey, size, action })};
    options.callback = function (token) { post({ type: 'token', token: token }); };
    options['expired-callback'] = function () { post({ type: 'expired' }); };
    options['error-callback'] = function (code) { fail(code ? String(code) : 'challenge-error'); };
    options['timeout-callback'] = function () { fail('timeout'); };
    options['unsupported-callback'] = function () { fail('unsupported'); };
    window.turnstileWidgetId = window.turnstile.render('#widget', options);
  } catch (error) {
    fail('render-error');
  }
};
var script = document.createElement('script');
script.src = ${inScript(scriptUrl)};
script.async = true;
script.defer = true;
script.onerror = function () { fail('load-error'); };
document.head.appendChild(script);
</script>
</body>
</html>`;
}
