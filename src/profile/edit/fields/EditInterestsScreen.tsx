import { useState } from 'react';
import { View } from 'react-native';

import { hasLoadFailed } from '@/data/load-state';
import {
  useInterestTopics,
  useReplaceProfileInterests,
  type ProfileRow,
} from '@/data/profile-data';
import { Icon } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { Text } from '@/ui/controls/Text';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { IconKey, Layout, Radius, Space } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';

import { inChosenOrder } from '../../interests';
import { FieldScreen } from '../kit/FieldScreen';
import { ProfileEditorPage } from '../kit/ProfileEditorPage';
import { Prompt } from '../kit/Prompt';
import { useDraft } from '../kit/useDraft';
import { TopicChip } from './TopicChip';

const MAX_INTERESTS = 5;

const isSameOrder = (a: number[], b: number[]) => a.join() === b.join();

function Heading({ count }: { count: number }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const isFull = count === MAX_INTERESTS;
  return (
    <>
      <View style={[Layout.row2, { gap: Space.md }]}>
        <View
          style={{
            width: IconKey.disc,
            height: IconKey.disc,
            alignItems: 'center',
            justifyContent: 'center',
            borderRadius: Radius.pill,
            backgroundColor: theme.sageSoft,
          }}
        >
          <Icon name="sparkles" color={theme.onSageSoft} />
        </View>
        <Prompt title="profile.edit.interestsPromptTitle" hint="profile.edit.interestsPromptHint" />
      </View>
      <View style={Layout.row3}>
        <Text rung="caption" color="textSecondary" style={{ flex: 1 }}>
          {translate('profile.edit.interestsPublicHint')}
        </Text>
        <View
          style={{
            paddingHorizontal: Space.md,
            paddingVertical: Space.xs,
            borderRadius: Radius.pill,
            backgroundColor: isFull ? theme.tintSoft : theme.backgroundElement,
          }}
        >
          <Text rung="caption" weight="heavy" color={isFull ? 'onTintSoft' : 'textSecondary'}>
            {count}/{MAX_INTERESTS}
          </Text>
        </View>
      </View>
    </>
  );
}

function InterestsEditor({ profile }: { profile: ProfileRow }) {
  const { translate } = useTranslate();
  const topics = useInterestTopics();
  const replace = useReplaceProfileInterests();
  const storedIds = inChosenOrder(profile.profile_interests).map((row) => row.topic_id);
  const [chosenIds, setChosenIds] = useDraft(storedIds, isSameOrder);
  const [isOverLimit, setIsOverLimit] = useState(false);
  const isChanged = !isSameOrder(chosenIds, storedIds);
  const { message, setFailure, attempt } = useFailure({ hasArrived: !isChanged });

  function toggle(id: number) {
    const next = chosenIds.includes(id)
      ? chosenIds.filter((other) => other !== id)
      : [...chosenIds, id];
    setFailure(undefined);
    setIsOverLimit(next.length > MAX_INTERESTS);
    if (next.length <= MAX_INTERESTS) setChosenIds(next);
  }

  function save() {
    setIsOverLimit(false);
    return attempt(() => replace.mutateAsync(chosenIds));
  }

  return (
    <ProfileEditorPage dirty={isChanged} saving={replace.isPending} onSave={save}>
      <Heading count={chosenIds.length} />
      <ServerError
        message={
          isOverLimit ? translate('profile.edit.interestsLimit', { count: MAX_INTERESTS }) : message
        }
      />
      {topics.data ? (
        <View style={Layout.wrap2}>
          {topics.data.map((topic) => (
            <TopicChip
              key={topic.id}
              topic={topic}
              place={chosenIds.indexOf(topic.id) + 1}
              onPress={() => toggle(topic.id)}
            />
          ))}
        </View>
      ) : (
        <View style={{ alignItems: 'center', padding: Space.lg }}>
          {hasLoadFailed(topics) ? (
            <ServerError message={translate('profile.edit.interestsLoadError')} />
          ) : (
            <Loader size={22} />
          )}
        </View>
      )}
    </ProfileEditorPage>
  );
}

export function EditInterestsScreen() {
  return (
    <FieldScreen title="profile.edit.interestsTitle">
      {(profile) => <InterestsEditor profile={profile} />}
    </FieldScreen>
  );
}
