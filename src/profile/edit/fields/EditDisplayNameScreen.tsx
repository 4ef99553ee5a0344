import { View } from 'react-native';

import { useUpdateProfileField, type ProfileRow } from '@/data/profile-data';
import { Avatar } from '@/ui/controls/Avatar';
import { TextField } from '@/ui/fields/TextField';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';

import { NameAndHandle } from '../../NameAndHandle';
import { nullableTrimmed, profileDraftChanged } from '../field-rules';
import { FieldScreen } from '../kit/FieldScreen';
import { ProfileEditorPage } from '../kit/ProfileEditorPage';
import { useDraft } from '../kit/useDraft';

function DisplayNameEditor({ profile }: { profile: ProfileRow }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const update = useUpdateProfileField();
  const stored = profile.display_name ?? '';
  const [draft, setDraft] = useDraft(stored);
  const isChanged = profileDraftChanged(draft, stored);
  const { message, attempt } = useFailure({ hasArrived: !isChanged });
  const name = draft.trim() || profile.username;

  return (
    <ProfileEditorPage
      dirty={isChanged}
      saving={update.isPending}
      onSave={() => attempt(() => update.mutateAsync({ display_name: nullableTrimmed(draft) }))}
    >
      <View
        style={[
          Layout.row3,
          { padding: Space.lg, borderRadius: Radius.md, backgroundColor: theme.backgroundElement },
        ]}
      >
        <Avatar size={58} serif avatarUrl={profile.avatar_url} name={name} />
        <NameAndHandle name={name} username={profile.username} />
      </View>
      <TextField
        label={translate('auth.displayName')}
        hint={translate('profile.edit.displayNameHint')}
        error={message}
        value={draft}
        onChangeText={setDraft}
        maxLength={60}
        autoCapitalize="words"
        autoFocus
      />
    </ProfileEditorPage>
  );
}

export function EditDisplayNameScreen() {
  return (
    <FieldScreen title="profile.edit.displayNameTitle">
      {(profile) => <DisplayNameEditor profile={profile} />}
    </FieldScreen>
  );
}
