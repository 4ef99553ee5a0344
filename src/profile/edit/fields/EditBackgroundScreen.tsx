import { useState } from 'react';
import { View } from 'react-native';

import { profileName } from '@/data/format';
import type { LocalImage } from '@/data/media/local-image';
import { pickAvatarImage } from '@/data/media/pick';
import { usePicking } from '@/data/media/usePicking';
import type { ProfileRow } from '@/data/profile-data';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/controls/Card';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';

import {
  normalizeProfileBackgroundTheme,
  type ProfileBackgroundTheme,
} from '../../background-themes';
import { CoverAvatar } from '../../CoverAvatar';
import { NameAndHandle } from '../../NameAndHandle';
import { ProfileCard } from '../../profile-card';
import { ProfileCover } from '../../ProfileCover';
import { FieldScreen } from '../kit/FieldScreen';
import { ProfileEditorPage } from '../kit/ProfileEditorPage';
import { Prompt } from '../kit/Prompt';
import { useDraft } from '../kit/useDraft';
import { useUpdateProfileBackground } from '../photos';
import { ThemeGrid } from './ThemeGrid';

function BackgroundEditor({ profile }: { profile: ProfileRow }) {
  const { translate } = useTranslate();
  const update = useUpdateProfileBackground();
  const { message, setFailure, attempt } = useFailure();
  const savedTheme = normalizeProfileBackgroundTheme(profile.background_theme);
  const [theme, setTheme] = useDraft(savedTheme);
  const hasNewTheme = theme !== savedTheme;
  const [photo, setPhoto] = useState<LocalImage | 'stored' | 'removed'>('stored');
  const image = typeof photo === 'string' ? undefined : photo;
  const name = profileName(profile);

  function chooseTheme(chosen: ProfileBackgroundTheme) {
    setFailure(undefined);
    setTheme(chosen);
  }

  const choosePhoto = () =>
    picking.pick(
      pickAvatarImage,
      // Unless the photo was removed meanwhile.
      (picked) => picked && setPhoto((present) => (present === photo ? picked : present)),
      (failure) => setFailure(failure ? 'profile.background.photoError' : undefined),
    );

  function removePhoto() {
    setPhoto('removed');
    chooseTheme('default');
  }

  const picking = usePicking(() =>
    attempt(
      () =>
        update.mutateAsync({
          theme: hasNewTheme ? theme : undefined,
          image,
          removeImage: photo === 'removed',
        }),
      () => 'profile.background.saveError',
    ),
  );

  return (
    <ProfileEditorPage
      dirty={hasNewTheme || photo !== 'stored'}
      saving={update.isPending}
      picking={picking}
      onSave={async () => (await picking.save()) === true}
    >
      <Prompt title="profile.background.promptTitle" hint="profile.background.promptHint" />
      <Card>
        <ProfileCover
          theme={theme}
          imagePath={photo === 'stored' ? profile.background_image_path : null}
          imageUri={image?.uri}
        />
        <View style={[ProfileCard.body, ProfileCard.row]}>
          <CoverAvatar size={56} avatarUrl={profile.avatar_url} name={name} />
          <NameAndHandle name={name} username={profile.username} />
        </View>
      </Card>
      <Prompt title="profile.background.themeTitle" hint="profile.background.publicHint" />
      <ThemeGrid value={theme} onChange={chooseTheme} />
      <View style={{ gap: Space.sm }}>
        <Button
          title={translate('profile.background.choosePhoto')}
          variant="secondary"
          icon="images-outline"
          loading={picking.isPicking}
          onPress={choosePhoto}
        />
        {Boolean(image ?? profile.background_image_path) && (
          <Button
            title={translate('profile.background.removePhoto')}
            variant="secondary"
            icon="trash-outline"
            onPress={removePhoto}
          />
        )}
      </View>
      <ServerError message={message} />
    </ProfileEditorPage>
  );
}

export function EditBackgroundScreen() {
  return (
    <FieldScreen title="profile.edit.backgroundTitle">
      {(profile) => <BackgroundEditor profile={profile} />}
    </FieldScreen>
  );
}
