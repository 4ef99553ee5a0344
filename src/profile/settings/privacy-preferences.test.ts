import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { waitFor } from '@testing-library/react-native';

import { disturb, restoreNetwork } from '@/data/testing/network';
import { openScreen, press, signInAsNewPerson } from '@/data/testing/people';

import { usePrivacyPreferences, useUpdatePrivacyPreferences } from './privacy-preferences';

const backend = withLocalBackend();
const TABLE = /privacy_preferences/;

async function openSwitch() {
  restoreNetwork();
  const { id } = await signInAsNewPerson(backend.current);
  const { result } = await openScreen(() => ({
    shown: usePrivacyPreferences().data?.followListsPublic,
    update: useUpdatePrivacyPreferences().mutateAsync,
  }));
  await waitFor(() => expect(result.current.shown).toBe(true));
  return {
    shown: () => result.current.shown,
    tap: (...positions: boolean[]) =>
      press(() =>
        Promise.allSettled(
          positions.map((followListsPublic) => result.current.update({ followListsPublic })),
        ),
      ),
    stored: async () =>
      (await sql('select * from privacy_preferences where user_id = $1', id))[0]
        ?.follow_lists_public,
  };
}

test('the last tap stays, however slow the one before it', async () => {
  const { tap, shown, stored } = await openSwitch();
  await tap(false);
  disturb(/privacy_preferences$/, { delayMs: 200 });
  await tap(true, false);
  expect(await stored()).toBe(false);
  await waitFor(() => expect(shown()).toBe(false));
});

test('when every write fails, and the read after them, the switch shows what is stored', async () => {
  const { tap, shown, stored } = await openSwitch();
  disturb(TABLE, 'cut', 10);
  await tap(false, true, false);
  expect(await stored()).toBeUndefined();
  await waitFor(() => expect(shown()).toBe(true));
});
