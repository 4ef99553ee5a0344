import type { IconName } from '../controls/Icon';

export type DialogTone = 'default' | 'danger';
export type DialogAnswer = 'confirm' | 'alt' | 'cancel';

export type DialogRequest = {
  title: string;
  message?: string;
  confirmLabel: string;
  /** Without it there is no cancel button, and neither backdrop nor drag closes the dialog. */
  cancelLabel?: string;
  /** A third choice, between the main button and the cancel button. */
  altLabel?: string;
  altTone?: DialogTone;
  tone?: DialogTone;
  icon?: IconName;
};

export type QueuedDialog = DialogRequest & { id: number };

type DialogListener = (queue: QueuedDialog[]) => void;

let queue: { shown: QueuedDialog; resolve: (answer: DialogAnswer) => void }[] = [];
let nextId = 1;
const listeners = new Set<DialogListener>();

const publishedQueue = () => queue.map(({ shown }) => ({ ...shown }));

function publish() {
  for (const listener of listeners) listener(publishedQueue());
}

/** Asks with up to three choices and gives the one taken. */
export function choose(request: DialogRequest) {
  return new Promise<DialogAnswer>((resolve) => {
    queue = [...queue, { shown: { ...request, id: nextId++ }, resolve }];
    publish();
  });
}

/** Asks a yes-or-no question. */
export async function confirm(request: DialogRequest) {
  return (await choose(request)) === 'confirm';
}

export function answerDialog(id: number, answer: boolean | DialogAnswer) {
  const answered = queue.find(({ shown }) => shown.id === id);
  if (!answered) return;
  queue = queue.filter((entry) => entry !== answered);
  publish();
  if (typeof answer === 'boolean') answered.resolve(answer ? 'confirm' : 'cancel');
  else answered.resolve(answer);
}

export function subscribeDialogs(listener: DialogListener) {
  listeners.add(listener);
  listener(publishedQueue());
  return () => {
    listeners.delete(listener);
  };
}
