import { useRouter } from 'expo-router';
import { useState } from 'react';

import { useActiveLocation } from '@/data/location/active-location';
import { useUserId } from '@/data/session';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { useTranslate } from '@/ui/i18n';
import { useWhileShown } from '@/ui/navigation';
import { Sheet } from '@/ui/overlays/Sheet';
import { useTheme } from '@/ui/theme';
import { IconKey, Radius, Space } from '@/ui/tokens';

import { Pill } from '../Pill';
import { useCreateSavedSearch, useSavedSearches } from './data';
import {
  savedSearchFingerprint,
  savedSearchInputFromFilters,
  savedSearchRowFingerprint,
  type SavableSearch,
} from './model';
import { SaveSearchForm } from './SaveSearchForm';

type SaveSearchButtonProps = {
  filters: SavableSearch;
  /** One line that describes the search. */
  summary: string;
  suggestedLabel: string;
  variant?: 'pill' | 'icon';
};

export function SaveSearchButton({
  filters,
  summary,
  suggestedLabel,
  variant = 'pill',
}: SaveSearchButtonProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const router = useRouter();
  const whileShown = useWhileShown();
  const userId = useUserId();
  const { location } = useActiveLocation();
  const { data: rows } = useSavedSearches();
  const create = useCreateSavedSearch();
  const [isSheetShown, setIsSheetShown] = useState(false);
  const hideSheet = () => setIsSheetShown(false);

  const input = savedSearchInputFromFilters({ ...filters, label: '', notify: true, location });
  const fingerprint = savedSearchFingerprint(input);
  const isSaved = rows?.some((row) => savedSearchRowFingerprint(row) === fingerprint) ?? false;
  const label = translate(isSaved ? 'search.saved.saved' : 'search.saved.save');
  const icon = isSaved ? 'bookmark' : 'bookmark-outline';

  function handlePress() {
    if (userId === null || isSaved) {
      whileShown(() => router.push(userId === null ? '/(auth)/welcome' : '/saved-searches'));
      return;
    }
    setIsSheetShown(true);
  }

  async function save(typed: string, notify: boolean) {
    // After a lost answer the row is there already.
    if (isSaved) return;
    const name = typed.trim() || suggestedLabel.trim() || translate('search.saved.defaultLabel');
    await create.mutateAsync({ ...input, label: name, notify });
  }

  return (
    <>
      {variant === 'pill' ? (
        <Pill icon={icon} label={label} active={isSaved} onPress={handlePress} />
      ) : (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={label}
          accessibilityState={{ selected: isSaved }}
          aria-pressed={isSaved}
          hitSlop={Space.sm}
          onPress={handlePress}
          style={{
            width: IconKey.disc,
            height: IconKey.disc,
            alignItems: 'center',
            justifyContent: 'center',
            borderWidth: 1,
            borderRadius: Radius.pill,
            borderColor: isSaved ? theme.tint : theme.border,
            backgroundColor: theme.surface,
          }}
        >
          <Icon name={icon} color={isSaved ? theme.tint : theme.text} />
        </Pressable>
      )}
      <Sheet
        visible={isSheetShown}
        onClose={hideSheet}
        title={translate('search.saved.sheetTitle')}
        anchor="adaptive"
        avoidKeyboard
        scrollable
      >
        <SaveSearchForm
          summary={summary}
          suggestedLabel={suggestedLabel}
          isSaved={isSaved}
          isSaving={create.isPending}
          save={save}
          onClose={hideSheet}
        />
      </Sheet>
    </>
  );
}
