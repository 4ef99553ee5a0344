import { withLocalBackend } from '@/data/testing/local-backend';

import { waitFor } from '@testing-library/react-native';

import { supabase } from '@/data/backend';
import { signInAsNewPerson } from '@/data/testing/people';

import { keepChannel } from './keep-channel';

const backend = withLocalBackend();

function keep(catchUp: () => void) {
  const inserts = { event: 'INSERT', schema: 'public', table: 'messages' } as const;
  return keepChannel(
    'feed',
    (channel) => channel.on('postgres_changes', inserts, () => {}),
    catchUp,
  );
}

test('a feed catches up at its join and once it listens, first as told and then for sure, also after a quick return or an end', async () => {
  await signInAsNewPerson(backend.current);
  const [left, returned] = [jest.fn(), jest.fn()];
  const leave = keep(left);
  await waitFor(() => expect(left).toHaveBeenCalledTimes(2));

  leave();
  const close = keep(returned);
  await waitFor(() => expect(returned).toHaveBeenCalledTimes(2));

  await supabase.getChannels()[0]!.unsubscribe();
  await waitFor(() => expect(returned).toHaveBeenCalledTimes(5));
  close();
  await waitFor(() => expect(supabase.getChannels()).toEqual([]));
  expect(left).toHaveBeenCalledTimes(2);
});
