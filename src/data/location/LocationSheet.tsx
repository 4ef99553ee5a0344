import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { Pressable, View } from 'react-native';

import { cityCenterQueryOptions } from '@/data/listings/detail';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';
import { useTheme } from '@/ui/theme';
import { Control, IconSize, Layout, PressedOpacity, Space } from '@/ui/tokens';

import { useActiveLocation } from './active-location';
import { useAllCities, type City } from './cities';
import { CityPickerList, type CityPickerListProps } from './CityPicker';
import { DISABLED_OPACITY, HeadingRow } from './CityPickerRows';

type ChoiceRowProps = {
  icon: IconName;
  title: string;
  isBusy?: boolean;
  /** Another choice is being completed. */
  isHeldBack: boolean;
  onPress: () => void;
};

function ChoiceRow({ icon, title, isBusy = false, isHeldBack, onPress }: ChoiceRowProps) {
  const theme = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityState={{ busy: isBusy }}
      disabled={isBusy || isHeldBack}
      onPress={onPress}
      style={({ pressed }) => ({
        ...Layout.row2,
        gap: Space.md,
        minHeight: Control.lg,
        paddingHorizontal: Space.sm,
        opacity: isHeldBack ? DISABLED_OPACITY : pressed ? PressedOpacity.control : 1,
      })}
    >
      {isBusy ? <Loader size={IconSize.md} /> : <Icon name={icon} color={theme.tint} />}
      <Text weight="semibold">{title}</Text>
    </Pressable>
  );
}

type AllCitiesListProps = Omit<CityPickerListProps, 'cities' | 'isLoading' | 'isError' | 'onRetry'>;

/** Reads the cities when the sheet first opens, not with every screen that shows the button. */
function AllCitiesList(props: AllCitiesListProps) {
  const { data, isLoading, isError, refetch } = useAllCities();
  return (
    <CityPickerList
      {...props}
      cities={data}
      isLoading={isLoading}
      isError={isError}
      onRetry={() => void refetch()}
    />
  );
}

export function LocationSheet({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { translate } = useTranslate();
  const cache = useQueryClient();
  const { location, setLocation, detectDeviceLocation } = useActiveLocation();
  const [search, setSearch] = useState('');
  const [browsedState, setBrowsedState] = useState<string>();
  const [detection, setDetection] = useState<'idle' | 'running' | 'failed'>('idle');
  const [selectingId, setSelectingId] = useState<number>();
  const [hasCityError, setHasCityError] = useState(false);
  const isSelecting = selectingId !== undefined;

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
        <View>
          <ChoiceRow
            icon="navigate-outline"
            title={translate(
              detection === 'running' ? 'location.detecting' : 'location.useMyLocation',
            )}
            isBusy={detection === 'running'}
            isHeldBack={isSelecting}
            onPress={() => void detect()}
          />
          {detection === 'failed' && (
            <Text rung="bodySmall" color="danger">
              {translate('location.permissionDenied')}
            </Text>
          )}
          <HeadingRow title={translate('location.pickCity')} />
        </View>
      )}
      {hasCityError && (
        <Text rung="bodySmall" color="danger">
          {translate('location.cityError')}
        </Text>
      )}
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
            <ChoiceRow
              icon="globe-outline"
              title={translate('location.anywhere')}
              isHeldBack={isSelecting}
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
