import { useEffect, useEffectEvent, useState } from 'react';

/**
 * Loads a module the first time there is a request and gives null until then. A browser that cannot
 * fetch it reports the failure and tries again with the next request.
 */
export function useModuleOnDemand<Module>(
  request: unknown,
  load: () => Promise<Module>,
  onFailed: () => void,
) {
  const [module, setModule] = useState<Module | null>(null);
  const isMissing = Boolean(request) && !module;

  const start = useEffectEvent(() => load());
  const fail = useEffectEvent(() => onFailed());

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
