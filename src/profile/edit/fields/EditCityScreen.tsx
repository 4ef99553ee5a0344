import { useState } from 'react';
import { View } from 'react-native';

import { formatCityLabel, type City } from '@/data/location/cities';
import { AllCitiesList } from '@/data/location/CityPicker';
import { useUpdateProfileField, type ProfileRow } from '@/data/profile-data';
import { Icon } from '@/ui/controls/Icon';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';
import { useTheme } from '@/ui/theme';
import { Space } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';

import { FieldScreen } from '../kit/FieldScreen';
import { ProfileEditorPage } from '../kit/ProfileEditorPage';
import { Prompt } from '../kit/Prompt';
import { useDraft } from '../kit/useDraft';
import { CityOption } from './CityOption';

type ChosenCity = Omit<City, 'population'>;

type CitySheetProps = {
  visible: boolean;
  selectedId: number | null;
  onSelect: (city: City) => void;
  onClose: () => void;
};

function CitySheet({ visible, selectedId, onSelect, onClose }: CitySheetProps) {
  const { translate } = useTranslate();
  const [search, setSearch] = useState('');
  const [browsedState, setBrowsedState] = useState<string>();

  function close() {
    setSearch('');
    setBrowsedState(undefined);
    onClose();
  }

  return (
    <Sheet
      visible={visible}
      onClose={close}
      size="tall"
      avoidKeyboard
      title={browsedState ?? translate('profile.edit.cityTitle')}
      onBack={browsedState ? () => setBrowsedState(undefined) : undefined}
    >
      <AllCitiesList
        search={search}
        onSearchChange={setSearch}
        browsedState={browsedState}
        onBrowseState={setBrowsedState}
        selectedId={selectedId}
        onSelect={(city) => {
          onSelect(city);
          close();
        }}
      />
    </Sheet>
  );
}

function CityEditor({ profile: { city_id: storedId, cities: stored } }: { profile: ProfileRow }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const update = useUpdateProfileField();
  const [isPicking, setIsPicking] = useState(false);
  const storedCity = storedId !== null && stored ? { id: storedId, ...stored } : null;
  const [city, setCity] = useDraft<ChosenCity | null>(storedCity, (a, b) => a?.id === b?.id);
  const cityId = city?.id ?? null;
  const isChanged = cityId !== storedId;
  const { message, attempt } = useFailure({ hasArrived: !isChanged });

  return (
    <ProfileEditorPage
      dirty={isChanged}
      saving={update.isPending}
      onSave={() => attempt(() => update.mutateAsync({ city_id: cityId }))}
    >
      <Prompt title="profile.edit.cityPromptTitle" hint="profile.edit.cityPromptHint" />
      <View style={{ gap: Space.sm }}>
        <CityOption
          label={formatCityLabel(city) ?? translate('profile.edit.cityEmpty')}
          detail={translate('profile.edit.cityChange')}
          selected={city !== null}
          muted={city === null}
          trailing={<Icon name="chevron-forward" size="sm" color={theme.textSecondary} />}
          onPress={() => setIsPicking(true)}
        />
        <CityOption
          label={translate('profile.edit.cityClear')}
          selected={city === null}
          muted
          onPress={() => setCity(null)}
        />
      </View>
      {!!message && (
        <View style={{ alignItems: 'center' }}>
          <ServerError message={message} />
        </View>
      )}
      <CitySheet
        visible={isPicking}
        selectedId={cityId}
        onSelect={setCity}
        onClose={() => setIsPicking(false)}
      />
    </ProfileEditorPage>
  );
}

export function EditCityScreen() {
  return (
    <FieldScreen title="profile.edit.cityTitle">
      {(profile) => <CityEditor profile={profile} />}
    </FieldScreen>
  );
}
