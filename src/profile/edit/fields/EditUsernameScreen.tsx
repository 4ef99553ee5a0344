import { useState } from 'react';
import { View } from 'react-native';

import { formatDate } from '@/data/format';
import { hasLoadFailed } from '@/data/load-state';
import { useUpdateProfileField, useUsernameChangeStatus } from '@/data/profile-data';
import { Divider } from '@/ui/controls/Divider';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { Text } from '@/ui/controls/Text';
import { TextField } from '@/ui/fields/TextField';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, rung, Space } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';

import { USERNAME_PATTERN, usernameErrorText } from '../field-rules';
import { FieldScreen, ProfileEditorLoading } from '../kit/FieldScreen';
import { ProfileEditorPage } from '../kit/ProfileEditorPage';
import { useDraft } from '../kit/useDraft';

function Rule({ icon, text }: { icon: IconName; text: string }) {
  const theme = useTheme();
  return (
    <View style={[Layout.row2, { gap: Space.md, padding: Space.md }]}>
      <Icon name={icon} size="sm" color={theme.textSecondary} />
      <Text rung="label" weight="medium" leading={1.4} style={{ flex: 1 }}>
        {text}
      </Text>
    </View>
  );
}

type UsernameEditorProps = { username: string; availableAt?: string | null };

function UsernameEditor({ username, availableAt }: UsernameEditorProps) {
  const theme = useTheme();
  const { translate, language } = useTranslate();
  const update = useUpdateProfileField();
  const [draft, setDraft] = useDraft(username);
  const [openedAt] = useState(() => Date.now());
  const lockedUntil = availableAt && Date.parse(availableAt) > openedAt ? availableAt : null;
  const isChanged = draft !== username;
  const { message, setFailure, attempt } = useFailure({ hasArrived: !isChanged });
  const isWellFormed = USERNAME_PATTERN.test(draft);
  const formatError = isChanged && !isWellFormed && translate('auth.errors.usernameFormat');

  return (
    <ProfileEditorPage
      dirty={isChanged}
      valid={isWellFormed && !lockedUntil}
      saving={update.isPending}
      onSave={() => attempt(() => update.mutateAsync({ username: draft }), usernameErrorText)}
    >
      <View
        style={[
          Layout.row1,
          { padding: Space.lg, borderRadius: Radius.md, backgroundColor: theme.backgroundElement },
        ]}
      >
        <Text color="tint" style={rung('heading', 'heavy')}>
          @
        </Text>
        <Text rung="title" weight="heavy" style={{ flex: 1, minWidth: 0 }}>
          {draft || translate('profile.edit.usernamePlaceholder')}
        </Text>
      </View>
      <TextField
        label={translate('auth.username')}
        error={message ?? (formatError || undefined)}
        value={draft}
        onChangeText={(text) => {
          setFailure(undefined);
          setDraft(text.toLowerCase());
        }}
        maxLength={24}
        autoCapitalize="none"
        autoCorrect={false}
        editable={!lockedUntil}
        autoFocus={!lockedUntil}
      />
      <View style={{ borderWidth: 1, borderRadius: Radius.md, borderColor: theme.border }}>
        <Rule icon="text-outline" text={translate('auth.usernameHint')} />
        <Divider inset={40} />
        {lockedUntil ? (
          <Rule
            icon="lock-closed-outline"
            text={translate('profile.edit.usernameAvailableOn', {
              date: formatDate(lockedUntil, language),
            })}
          />
        ) : (
          <Rule icon="calendar-outline" text={translate('profile.edit.usernameCooldownHint')} />
        )}
      </View>
      <Text rung="label" weight="medium" color="textSecondary" leading={1.46}>
        {translate('profile.edit.usernamePublicHint')}
      </Text>
    </ProfileEditorPage>
  );
}

export function EditUsernameScreen() {
  const status = useUsernameChangeStatus();
  // Once only: a read that starts again later must not take the editor from under the fingers.
  const [hasWaited, setHasWaited] = useState(false);
  if (!hasWaited && (status.isSuccess || hasLoadFailed(status))) setHasWaited(true);

  return (
    <FieldScreen title="profile.edit.usernameTitle">
      {({ username }) =>
        hasWaited ? (
          <UsernameEditor username={username} availableAt={status.data?.available_at} />
        ) : (
          <ProfileEditorLoading />
        )
      }
    </FieldScreen>
  );
}
