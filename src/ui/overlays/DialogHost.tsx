import { usePathname } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';

import { answerDialog, subscribeDialogs, type QueuedDialog } from './dialogs';
import { useModuleOnDemand } from './useModuleOnDemand';

const ASK_AGAIN_MS = 5000;

export const loadDialogs = () => import('./DialogRuntime');

/** Shows the app's questions, one at a time. The root layout mounts it once, above every screen. */
export function DialogHost() {
  const [current, setCurrent] = useState<QueuedDialog>();
  useEffect(() => subscribeDialogs((queue) => setCurrent(queue[0])), []);

  // A question about a screen that another one has covered is taken back.
  const pathname = usePathname();
  const takeBack = useEffectEvent(() => {
    if (current?.cancelLabel) answerDialog(current.id, 'cancel');
  });
  useEffect(() => () => takeBack(), [pathname]);

  const runtime = useModuleOnDemand(current?.id, loadDialogs, () => {
    if (!current) return;
    // One that has to be answered is asked again at once.
    const restMs = current.cancelLabel ? 0 : ASK_AGAIN_MS;
    setTimeout(() => answerDialog(current.id, 'cancel'), restMs);
  });

  if (!current || !runtime) return null;
  return <runtime.DialogRuntime key={`dialog-runtime:${current.id}`} current={current} />;
}
