import { useState } from 'react';

import { useTranslate } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';

import { posterModel } from './poster/poster-model';
import { PosterView } from './poster/PosterView';
import type { ShareSheetProps, ShareSubject } from './share-subject';
import { ShareMenu } from './ShareMenu';

type LoadedProps = ShareSheetProps & { subject: ShareSubject; onDismiss: () => void };

export function ShareSheet({ visible, subject, onClose, onReport, onDismiss }: LoadedProps) {
  const { translate, language } = useTranslate();
  const [mode, setMode] = useState<'menu' | 'poster'>('menu');
  const [wasVisible, setWasVisible] = useState(visible);
  if (visible !== wasVisible) {
    setWasVisible(visible);
    setMode('menu');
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
      onDismiss={onDismiss}
      testID="share-sheet"
    >
      {shownModel ? (
        <PosterView model={shownModel} filename={`brivola-${subject.id}.jpg`} />
      ) : (
        <ShareMenu
          subject={subject}
          isOpen={visible}
          onClose={onClose}
          onPoster={model ? () => setMode('poster') : undefined}
          onReport={onReport}
        />
      )}
    </Sheet>
  );
}
