import { withLocalBackend } from '@/data/testing/local-backend';

import { waitFor } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';

import { supabase } from '@/data/backend';
import { signInAsNewPerson } from '@/data/testing/people';

import { keepConnectionFresh } from './fresh-connection';
import { keepChannel } from './keep-channel';

const backend = withLocalBackend();

test('feeds rest in the background, and catch up on the return', async () => {
  await signInAsNewPerson(backend.current);
  const catchUp = jest.fn();
  const updates = { event: 'UPDATE', schema: 'public', table: 'messages' } as const;
  const close = keepChannel(
    'feed',
    (feed) => feed.on('postgres_changes', updates, () => {}),
    catchUp,
  );
  const stop = keepConnectionFresh();
  const [, moveApp] = jest.mocked(AppState.addEventListener).mock.lastCall!;
  const expectFeed = (state: string, isConnected: boolean) =>
    waitFor(() =>
      expect([supabase.getChannels()[0]?.state, supabase.realtime.isConnected()]).toEqual([
        state,
        isConnected,
      ]),
    );
  await expectFeed('joined', true);

  const visits: AppStateStatus[] = ['inactive', 'background'];
  visits.forEach(moveApp);
  await expectFeed('errored', false);
  catchUp.mockClear();
  moveApp('active');
  await expectFeed('joined', true);
  expect(catchUp).toHaveBeenCalled();
  stop();
  close();
});
