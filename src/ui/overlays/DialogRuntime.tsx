import { Dialog, type DialogAction } from './Dialog';
import { answerDialog, type DialogAnswer, type QueuedDialog } from './dialogs';

/** Turns the request at the head of the queue into a dialog. */
export function DialogRuntime({ current }: { current: QueuedDialog }) {
  const { id, confirmLabel, cancelLabel, altLabel, tone, altTone } = current;
  const answer = (value: DialogAnswer) => () => answerDialog(id, value);

  const actions: DialogAction[] = [
    {
      label: confirmLabel,
      variant: tone === 'danger' ? 'danger' : 'primary',
      onPress: answer('confirm'),
    },
  ];
  if (altLabel) {
    actions.push({
      label: altLabel,
      variant: altTone === 'danger' ? 'danger' : 'secondary',
      onPress: answer('alt'),
    });
  }
  if (cancelLabel) {
    actions.push({ label: cancelLabel, variant: 'secondary', onPress: answer('cancel') });
  }

  return (
    <Dialog
      visible
      title={current.title}
      message={current.message}
      icon={current.icon}
      tone={tone}
      actions={actions}
      dismissable={Boolean(cancelLabel)}
      onDismiss={answer('cancel')}
    />
  );
}
