import { useEffect, useEffectEvent, useState } from 'react';

import { useTranslate } from '../i18n';
import { showToast } from './toasts';

/**
 * Loads a module the first time there is a request and gives null until then. A browser that cannot
 * fetch it says so, unless nobody asked for it, and tries again with the next request.
 */
export function useModuleOnDemand<Module>(
  request: unknown,
  load: () => Promise<Module>,
  onFailed?: () => void,
  { isAskedFor = true } = {},
) {
  const { translate } = useTranslate();
  const [module, setModule] = useState<Module | null>(null);
  const isMissing = Boolean(request) && !module;

  const start = useEffectEvent(() => load());
  const fail = useEffectEvent(() => {
    if (isAskedFor) {
      const [title, body] = [translate('common.loadErrorTitle'), translate('common.loadErrorHint')];
      showToast({ tone: 'error', title, body });
    }
    onFailed?.();
  });

  useEffect(() => {
    if (!isMissing) return;
    let isWanted = true;
    start().then(setModule, () => {
      if (isWanted) fail();
    });
    return () => {
      isWanted = false;
    };
  }, [isMissing, request]);

  return module;
}
