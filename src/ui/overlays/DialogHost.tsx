import { createContext, use, useEffect, useState } from 'react';

import { useIsAppWindowOnTop, useIsTopWindow } from './dialog-outlets';
import { answerDialog, subscribeDialogs, type QueuedDialog } from './dialogs';
import { useModuleOnDemand } from './useModuleOnDemand';

const InsideDialog = createContext(false);

function CurrentDialog() {
  const [current, setCurrent] = useState<QueuedDialog>();
  useEffect(() => subscribeDialogs((queue) => setCurrent(queue[0])), []);

  const runtime = useModuleOnDemand(
    current?.id,
    () => import('./DialogRuntime'),
    () => {
      if (current) answerDialog(current.id, 'cancel');
    },
  );

  if (!current || !runtime) return null;
  return (
    <InsideDialog value>
      <runtime.DialogRuntime key={`dialog-runtime:${current.id}`} current={current} />
    </InsideDialog>
  );
}

/** Shows the app's questions, one at a time. The root layout mounts it once, above every screen. */
export function DialogHost() {
  return useIsAppWindowOnTop() ? <CurrentDialog /> : null;
}

function WindowDialogOutlet({ isClosing }: { isClosing: boolean }) {
  return useIsTopWindow() && !isClosing ? <CurrentDialog /> : null;
}

/**
 * Shows the app's questions in a window of its own above the screens: iOS lets only the topmost
 * window open another. While that window closes, the question waits for it.
 */
export function DialogOutlet({ isClosing = false }: { isClosing?: boolean }) {
  return use(InsideDialog) ? null : <WindowDialogOutlet isClosing={isClosing} />;
}
