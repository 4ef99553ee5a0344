import { useState } from 'react';

import { useTranslate } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';
import { showToast } from '@/ui/overlays/toasts';

import type { SharePayload } from './links';
import { posterModel } from './poster/poster-model';
import { PosterView } from './poster/PosterView';
import type { ShareSheetProps, ShareSubject } from './share-subject';
import { shareLink } from './share-targets';
import { ShareMenu } from './ShareMenu';

// There the system's sheet opens below ours, and may never tell that it has closed.
const IS_IOS = process.env.EXPO_OS === 'ios';

type LoadedProps = ShareSheetProps & { subject: ShareSubject; onDismiss: () => void };

export function ShareSheet({ visible, subject, onClose, onReport, onDismiss }: LoadedProps) {
  const { translate, language } = useTranslate();
  const [mode, setMode] = useState<'menu' | 'poster'>('menu');
  const [toShare, setToShare] = useState<SharePayload | null>(null);
  const [wasVisible, setWasVisible] = useState(visible);
  if (visible !== wasVisible) {
    setWasVisible(visible);
    setMode('menu');
    if (visible) setToShare(null);
  }

  function shareAfter(payload: SharePayload) {
    setToShare(payload);
    onClose();
  }

  function dismiss() {
    onDismiss();
    if (!toShare) return;
    shareLink(toShare).catch(() =>
      showToast({ tone: 'error', title: translate('share.openFailed') }),
    );
  }

  const model =
    subject.kind === 'listing' && subject.poster
      ? posterModel({ ...subject, ...subject.poster }, translate, language)
      : null;
  const shownModel = mode === 'poster' ? model : null;

  return (
    <Sheet
      visible={visible}
      title={translate(shownModel ? 'share.poster.title' : `share.${subject.kind}Title`)}
      scrollable={!shownModel}
      onBack={shownModel ? () => setMode('menu') : undefined}
      onClose={onClose}
      onDismiss={dismiss}
      testID="share-sheet"
    >
      {shownModel ? (
        <PosterView model={shownModel} filename={`brivola-${subject.id}.jpg`} />
      ) : (
        <ShareMenu
          subject={subject}
          isOpen={visible}
          onClose={onClose}
          onShareAfter={IS_IOS ? shareAfter : undefined}
          onPoster={model ? () => setMode('poster') : undefined}
          onReport={onReport}
        />
      )}
    </Sheet>
  );
}
