import { useEffect, useRef } from 'react';
import { View, type TextInput } from 'react-native';

import { useUpdateProfileField } from '@/data/profile-data';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { TextField } from '@/ui/fields/TextField';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Radius, Space } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';

import {
  appendBioStarter,
  MAX_BIO_LENGTH,
  nullableTrimmed,
  profileDraftChanged,
} from '../field-rules';
import { FieldScreen } from '../kit/FieldScreen';
import { ProfileEditorPage } from '../kit/ProfileEditorPage';
import { Prompt } from '../kit/Prompt';
import { useDraft } from '../kit/useDraft';

const STARTERS = [
  'profile.edit.bioStarterSell',
  'profile.edit.bioStarterFind',
  'profile.edit.bioStarterMeet',
] as const;

function Starter({ text, onPress }: { text: string; onPress: () => void }) {
  const theme = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      hitSlop={Space.xs}
      onPress={onPress}
      style={{
        minHeight: Control.sm,
        justifyContent: 'center',
        paddingHorizontal: Space.md,
        borderWidth: 1,
        borderRadius: Radius.pill,
        borderColor: theme.border,
        backgroundColor: theme.backgroundElement,
      }}
    >
      <Text rung="label" scale="chrome">
        {text}
      </Text>
    </Pressable>
  );
}

function BioEditor({ bio }: { bio: string | null }) {
  const { translate } = useTranslate();
  const update = useUpdateProfileField();
  const [draft, setDraft] = useDraft(bio ?? '');
  const isChanged = profileDraftChanged(draft, bio);
  const { message, attempt } = useFailure({ hasArrived: !isChanged });
  const field = useRef<TextInput>(null);

  // A browser would begin to type ahead of the stored text.
  useEffect(() => {
    if (process.env.EXPO_OS !== 'web') return;
    const area = field.current as unknown as HTMLTextAreaElement | null;
    area?.setSelectionRange(MAX_BIO_LENGTH, MAX_BIO_LENGTH);
  }, []);

  function start(phrase: string) {
    setDraft(appendBioStarter(draft, phrase));
    field.current?.focus();
  }

  return (
    <ProfileEditorPage
      dirty={isChanged}
      saving={update.isPending}
      onSave={() => attempt(() => update.mutateAsync({ bio: nullableTrimmed(draft) }))}
    >
      <Prompt title="profile.edit.bioPromptTitle" hint="profile.edit.bioPromptHint" />
      <View style={Layout.wrap2}>
        {STARTERS.map((key) => (
          <Starter key={key} text={translate(key)} onPress={() => start(translate(key))} />
        ))}
      </View>
      <View style={{ gap: Space.sm }}>
        <TextField
          ref={field}
          label={translate('auth.bio')}
          error={message}
          value={draft}
          onChangeText={setDraft}
          maxLength={MAX_BIO_LENGTH}
          multiline
          numberOfLines={6}
          autoFocus
        />
        <Text rung="caption" color="textSecondary" style={{ textAlign: 'right' }}>
          {draft.length}/{MAX_BIO_LENGTH}
        </Text>
      </View>
    </ProfileEditorPage>
  );
}

export function EditBioScreen() {
  return (
    <FieldScreen title="profile.edit.bioTitle">{({ bio }) => <BioEditor bio={bio} />}</FieldScreen>
  );
}
