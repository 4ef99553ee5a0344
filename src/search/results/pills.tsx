import { useState } from 'react';

import { useTranslate } from '@/ui/i18n';

import { ALL_SORTS, type SearchSort } from '../filters';
import { Pill } from '../Pill';
import { SortMenu } from './SortMenu';

type SortPillProps = { value: SearchSort; onChange: (sort: SearchSort) => void };

export function SortPill({ value, onChange }: SortPillProps) {
  const { translate } = useTranslate();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Pill
        label={translate(`search.sort.${value}`)}
        accessibilityLabel={translate('search.sortLabel')}
        trailingIcon="chevron-down"
        onPress={() => setIsOpen(true)}
      />
      <SortMenu
        visible={isOpen}
        sorts={ALL_SORTS}
        value={value}
        onChange={onChange}
        onClose={() => setIsOpen(false)}
      />
    </>
  );
}

type AreaPillProps = { label: string; fullLabel: string; active: boolean; onPress: () => void };

export function AreaPill(props: AreaPillProps) {
  const { translate } = useTranslate();
  return (
    <Pill
      {...props}
      accessibilityLabel={translate('search.zone')}
      icon="location-outline"
      trailingIcon="chevron-down"
    />
  );
}
