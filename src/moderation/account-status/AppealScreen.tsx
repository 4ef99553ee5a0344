import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';

import { matchErrorCode } from '@/data/backend/error-codes';
import { useIsSignedOut } from '@/data/session/useIsSignedOut';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { FormScreen } from '@/ui/fields/FormScreen';
import { TextField } from '@/ui/fields/TextField';
import { useTranslate } from '@/ui/i18n';
import { useGoBack, useWhileShown } from '@/ui/navigation';
import { showToast } from '@/ui/overlays/toasts';
import { SignedOutView } from '@/ui/states/SignedOutView';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { Paragraph, TextCard } from '../CardParts';
import { useSubmitAppeal } from '../data';

const MIN_LENGTH = 10;
const MAX_LENGTH = 2000;

const REFUSALS = {
  appeal_already_open: 'moderation.appeal.alreadyOpen',
  rate_limit_appeals: 'moderation.appeal.rateLimited',
} as const;

export function AppealScreen() {
  const { translate } = useTranslate();
  const params = useLocalSearchParams<{ subjectType?: string; subjectId?: string }>();
  const goBack = useGoBack('/account-status');
  const whileShown = useWhileShown();
  const isSignedOut = useIsSignedOut();
  const oneAtATime = useOneAtATime();
  const appeal = useSubmitAppeal();
  const failure = useFailure();
  const [body, setBody] = useState('');
  const subjectType = params.subjectType === 'listing' ? 'listing' : 'suspension';
  const subjectId = subjectType === 'listing' ? params.subjectId : undefined;

  async function submit() {
    const isSent = await failure.attempt(
      () => appeal.mutateAsync({ subjectType, subjectId, body }),
      (error) => matchErrorCode(error, REFUSALS) ?? 'auth.errors.generic',
    );
    if (!isSent) return;
    whileShown(goBack);
    showToast({ tone: 'success', title: translate('moderation.appeal.success') });
  }

  if (isSignedOut) return <SignedOutView icon="shield-checkmark-outline" />;
  return (
    <FormScreen scroll>
      <TextCard>
        <Paragraph color="textSecondary">
          {translate(`moderation.appeal.intro.${subjectType}`)}
        </Paragraph>
      </TextCard>
      <TextField
        label={translate('moderation.appeal.bodyLabel')}
        placeholder={translate('moderation.appeal.bodyPlaceholder')}
        multiline
        numberOfLines={6}
        maxLength={MAX_LENGTH}
        value={body}
        onChangeText={setBody}
      />
      {failure.message && (
        <Text accessibilityRole="alert" rung="label" color="danger">
          {failure.message}
        </Text>
      )}
      <Button
        title={translate('moderation.appeal.submit')}
        disabled={body.trim().length < MIN_LENGTH || appeal.isSuccess}
        loading={appeal.isPending}
        onPress={() => oneAtATime(submit)}
      />
    </FormScreen>
  );
}
