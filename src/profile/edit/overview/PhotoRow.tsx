import { useState } from 'react';
import { View } from 'react-native';

import { profileName } from '@/data/format';
import type { ProfileRow } from '@/data/profile-data';
import { DeferredMediaEditor } from '@/media-editor/DeferredMediaEditor';
import { Avatar } from '@/ui/controls/Avatar';
import { Icon } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { SelectField } from '@/ui/fields/SelectField';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Radius } from '@/ui/tokens';

import { ProfileEditRow } from './ProfileEditSection';
import { useAvatarChange, type PhotoSource } from './useAvatarChange';

function AvatarTrailing({ profile, loading }: { profile: ProfileRow; loading: boolean }) {
  const theme = useTheme();
  return (
    <View>
      <Avatar size={48} serif avatarUrl={profile.avatar_url} name={profileName(profile)} />
      <View
        style={{
          position: 'absolute',
          right: -2,
          bottom: -2,
          width: 20,
          height: 20,
          alignItems: 'center',
          justifyContent: 'center',
          borderWidth: 2,
          borderRadius: Radius.pill,
          borderColor: theme.surface,
          backgroundColor: theme.tint,
        }}
      >
        {loading ? (
          <Loader size={11} color={theme.onTint} />
        ) : (
          <Icon name="camera" size="xs" color={theme.onTint} />
        )}
      </View>
    </View>
  );
}

/** Changes the avatar on the spot: choose a source, crop the photo, upload it. */
export function PhotoRow({ profile }: { profile: ProfileRow }) {
  const { translate } = useTranslate();
  const [openRequest, setOpenRequest] = useState(0);
  const avatar = useAvatarChange();
  const sourceTitle = translate('profile.avatar.sourceTitle');

  function chooseSource() {
    if (avatar.isUploading) return;
    avatar.clearFailure();
    setOpenRequest(openRequest + 1);
  }

  return (
    <>
      <ProfileEditRow
        icon="camera-outline"
        label={translate('profile.edit.photo')}
        description={avatar.failure}
        trailing={<AvatarTrailing profile={profile} loading={avatar.isUploading} />}
        testID="edit-profile-photo"
        onPress={chooseSource}
      />
      <SelectField<PhotoSource>
        hideTrigger
        sheetSize="auto"
        label={sourceTitle}
        placeholder={sourceTitle}
        openRequest={openRequest}
        // There the system's pickers would open underneath the sheet.
        deferChangeUntilDismissed={process.env.EXPO_OS === 'ios'}
        options={[
          { id: 'library', label: translate('profile.avatar.library'), icon: 'images-outline' },
          { id: 'camera', label: translate('profile.avatar.camera'), icon: 'camera-outline' },
        ]}
        onChange={(source) => void avatar.pick(source)}
      />
      {avatar.picked && (
        <DeferredMediaEditor
          key={avatar.picked.uri}
          visible
          image={avatar.picked}
          shape="circle"
          aspectRatio={1}
          tools={['crop']}
          busy={avatar.isUploading}
          onCancel={avatar.cancel}
          onError={avatar.fail}
          onSave={avatar.upload}
        />
      )}
    </>
  );
}
