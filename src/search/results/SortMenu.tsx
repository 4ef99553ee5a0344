import { useTranslate } from '@/ui/i18n';
import { DropdownMenu, MenuRow } from '@/ui/overlays/DropdownMenu';

import type { SearchSort } from '../filters';

type SortMenuProps = {
  visible: boolean;
  /** Where it hangs from; without it, it stands in the middle of the window. */
  top?: number;
  sorts: readonly SearchSort[];
  value: SearchSort;
  onChange: (sort: SearchSort) => void;
  onClose: () => void;
};

export function SortMenu({ sorts, value, onChange, ...menu }: SortMenuProps) {
  const { translate } = useTranslate();
  return (
    <DropdownMenu
      {...menu}
      anchor={menu.top === undefined ? 'center' : 'below'}
      label={translate('search.sortLabel')}
      testID="search-sort-menu"
    >
      {sorts.map((sort) => (
        <MenuRow
          key={sort}
          label={translate(`search.sort.${sort}`)}
          selected={sort === value}
          onPress={() => {
            onChange(sort);
            menu.onClose();
          }}
        />
      ))}
    </DropdownMenu>
  );
}
