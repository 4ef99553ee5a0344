import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { waitFor } from '@testing-library/react-native';

import { disturb } from '@/data/testing/network';
import { openScreen, press, signInAsNewPerson } from '@/data/testing/people';

import { useDismissGuidance, useGuidanceState } from './dismissals';

const backend = withLocalBackend();

async function openTip() {
  const { result } = await openScreen(() => ({
    ...useGuidanceState('sell.faster'),
    dismiss: useDismissGuidance().mutateAsync,
  }));
  await waitFor(() => expect(result.current.settled).toBe(true));
  return result;
}

test('a hidden tip is stored, and what the app no longer knows leaves the list', async () => {
  const { id } = await signInAsNewPerson(backend.current);
  await sql(`insert into guidance_dismissals values ($1, '{sell.retired}')`, id);
  const tip = await openTip();
  expect(tip.current.dismissed).toBe(false);

  await press(() => tip.current.dismiss('sell.faster'));
  await waitFor(() => expect(tip.current.dismissed).toBe(true));
  expect(await sql('select dismissed from guidance_dismissals where user_id = $1', id)).toEqual([
    { dismissed: ['sell.faster'] },
  ]);
});

test('a tip shows when the list cannot be read, and comes back when it cannot be written', async () => {
  await signInAsNewPerson(backend.current);
  disturb(/guidance_dismissals/, 'cut', Infinity);
  const tip = await openTip();
  expect(tip.current.dismissed).toBe(false);

  expect(await press(() => tip.current.dismiss('sell.faster'))).toHaveProperty('message');
  await waitFor(() => expect(tip.current).toMatchObject({ dismissed: false, settled: true }));
});
