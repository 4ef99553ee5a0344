import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';

import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/controls/Card';
import { TextField } from '@/ui/fields/TextField';
import { useTranslate } from '@/ui/i18n';
import { useGoBack, useWhileShown } from '@/ui/navigation';
import { Space } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import type { Bones } from '../../CardParts';
import { useResolveAppeal } from '../actions';
import { CasePage } from '../CasePage';
import { useModerationAppeal } from '../cases';
import { confirmAction } from '../confirm-action';
import { ModeratorScreen } from '../ModeratorScreen';
import { AppellantCard, DecidedCard, RelatedReportsCard, SubjectCard } from './AppealCards';

const MAX_NOTE_LENGTH = 1000;

const BONES: Bones = [
  ['40%', 12],
  ['90%', 12],
  ['70%', 12],
];

const DECISIONS = [
  { granted: true, title: 'grant', question: 'confirmGrant', variant: 'primary' },
  { granted: false, title: 'deny', question: 'confirmDeny', variant: 'secondary' },
] as const;

export function ModerationAppealScreen() {
  const { translate } = useTranslate();
  const { id } = useLocalSearchParams<{ id: string }>();
  return (
    <ModeratorScreen title={translate('moderation.admin.appeals.detailTitle')}>
      <Appeal key={id} id={id} />
    </ModeratorScreen>
  );
}

function Appeal({ id }: { id: string }) {
  const { translate } = useTranslate();
  const goBack = useGoBack('/moderation/appeals');
  const whileShown = useWhileShown();
  const oneAtATime = useOneAtATime();
  const resolve = useResolveAppeal();
  const { attempt } = useFailure();
  const [note, setNote] = useState('');

  /** A failure shows no message on the page: the appeal is read again, and shows what holds. */
  async function decide({ granted, title, question }: (typeof DECISIONS)[number]) {
    const isConfirmed = await confirmAction(
      translate(`moderation.admin.appeals.${title}`),
      translate(`moderation.admin.appeals.${question}`),
      granted ? 'default' : 'danger',
    );
    if (!isConfirmed) return;
    const hasDecided = await attempt(() => resolve.mutateAsync({ appealId: id, granted, note }));
    if (hasDecided) whileShown(goBack);
  }

  return (
    <CasePage
      query={useModerationAppeal(id)}
      bones={BONES}
      notFoundTitle={translate('moderation.admin.appeals.notFound')}
    >
      {(appeal) => (
        <>
          <AppellantCard appeal={appeal} />
          <SubjectCard appeal={appeal} />
          <RelatedReportsCard appeal={appeal} />
          {appeal.status === 'open' ? (
            <Card style={{ gap: Space.sm, padding: Space.lg }}>
              <TextField
                label={translate('moderation.admin.appeals.noteLabel')}
                placeholder={translate('moderation.admin.appeals.notePlaceholder')}
                multiline
                numberOfLines={3}
                maxLength={MAX_NOTE_LENGTH}
                value={note}
                onChangeText={setNote}
              />
              {DECISIONS.map((decision) => (
                <Button
                  key={decision.title}
                  variant={decision.variant}
                  title={translate(`moderation.admin.appeals.${decision.title}`)}
                  loading={resolve.isPending && resolve.variables.granted === decision.granted}
                  disabled={resolve.isPending && resolve.variables.granted !== decision.granted}
                  onPress={() => oneAtATime(() => decide(decision))}
                />
              ))}
            </Card>
          ) : (
            <DecidedCard appeal={appeal} />
          )}
        </>
      )}
    </CasePage>
  );
}
