import { maybeCompleteAuthSession } from 'expo-web-browser';

const CALLBACK_PARAMETERS = /[?#&](code|token_hash|access_token|refresh_token|error|message)=/;

/**
 * Runs before the router reads the address: a link that signs somebody in is taken out of the
 * address bar and the browser's history.
 */
function takeLaunchLink(): string | null {
  const address = window.location.href;
  if (!CALLBACK_PARAMETERS.test(address)) return address;
  // The window of a sign-in with another account hands the link to the window that opened it.
  const isHandedOver = window.opener && maybeCompleteAuthSession().type === 'success';
  window.history.replaceState(null, '', window.location.pathname);
  return isHandedOver ? null : address;
}

const launchLink = takeLaunchLink();

export const getLaunchLink = async () => launchLink;

/** The address bar has forgotten it already. */
export const rememberUsedLink = (_link: string) => {};
