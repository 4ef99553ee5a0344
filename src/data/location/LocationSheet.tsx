import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { View } from 'react-native';

import { cityCenterQueryOptions } from '@/data/listings/detail';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';
import { Space } from '@/ui/tokens';

import { useActiveLocation } from './active-location';
import type { City } from './cities';
import { AllCitiesList } from './CityPicker';
import { ActionRow, HeadingRow, ROW_BLEED } from './PickerRows';

export function LocationSheet({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { translate } = useTranslate();
  const cache = useQueryClient();
  const { location, setLocation, detectDeviceLocation } = useActiveLocation();
  const [search, setSearch] = useState('');
  const [browsedState, setBrowsedState] = useState<string>();
  const [detection, setDetection] = useState<'idle' | 'running' | 'failed'>('idle');
  const [selectingId, setSelectingId] = useState<number>();
  const [hasCityError, setHasCityError] = useState(false);
  const rowStatus = selectingId === undefined ? 'idle' : 'heldBack';
  const isDetecting = detection === 'running';

  function close() {
    setSearch('');
    setBrowsedState(undefined);
    setHasCityError(false);
    onClose();
  }

  async function detect() {
    setDetection('running');
    const isFound = await detectDeviceLocation().catch(() => false);
    setDetection(isFound ? 'idle' : 'failed');
    if (isFound) close();
  }

  async function selectCity({ id, name }: City) {
    setHasCityError(false);
    setSelectingId(id);
    try {
      const { lat, lng } = await cache.fetchQuery(cityCenterQueryOptions(id));
      setLocation({ lat, lng, label: name, cityId: id });
      close();
    } catch {
      setHasCityError(true);
    }
    setSelectingId(undefined);
  }

  return (
    <Sheet
      visible={visible}
      onClose={close}
      size="tall"
      avoidKeyboard
      title={browsedState ?? translate('location.choose')}
      onBack={browsedState ? () => setBrowsedState(undefined) : undefined}
    >
      {!browsedState && (
        <View style={[ROW_BLEED, { marginVertical: -Space.sm }]}>
          <ActionRow
            icon="navigate-outline"
            title={translate(isDetecting ? 'location.detecting' : 'location.useMyLocation')}
            status={isDetecting ? 'busy' : rowStatus}
            onPress={() => void detect()}
          />
          {detection === 'failed' && (
            <View style={{ paddingHorizontal: Space.sm }}>
              <ServerError message={translate('location.permissionDenied')} />
            </View>
          )}
          <HeadingRow title={translate('location.pickCity')} />
        </View>
      )}
      {hasCityError && <ServerError message={translate('location.cityError')} />}
      <AllCitiesList
        search={search}
        onSearchChange={setSearch}
        browsedState={browsedState}
        onBrowseState={setBrowsedState}
        selectedId={location.cityId}
        selectingId={selectingId}
        onSelect={(city) => void selectCity(city)}
        listHeader={
          browsedState ? undefined : (
            <ActionRow
              icon="globe-outline"
              title={translate('location.anywhere')}
              status={rowStatus}
              onPress={() => {
                setLocation();
                close();
              }}
            />
          )
        }
      />
    </Sheet>
  );
}
