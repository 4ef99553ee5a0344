import { supabase } from '@/data/backend';

import { onSessionEvent } from './session-events.web';

jest.mock('@/data/backend', () => ({
  supabase: { auth: { storage: { getItem: jest.fn() }, onAuthStateChange: jest.fn() } },
}));

test('a browser tab hears of another person only once its own requests go out as them', () => {
  const storage = jest.mocked(supabase.auth['storage']);
  const addEventListener = jest.fn();
  Object.assign(window, { localStorage: storage, addEventListener });
  const subscribe = jest.mocked(supabase.auth.onAuthStateChange).mockReturnValue({} as never);
  const heard: unknown[] = [];
  onSessionEvent((_, session) => heard.push(session?.user.id ?? 'nobody'));

  const sessionOf = (id?: string) => (id ? { user: { id } } : null);
  const tell = (id?: string) =>
    subscribe.mock.lastCall![0](id ? 'SIGNED_IN' : 'SIGNED_OUT', sessionOf(id) as never);
  function store(id?: string) {
    storage.getItem.mockReturnValue(JSON.stringify(sessionOf(id)));
    addEventListener.mock.lastCall[1]();
  }

  store('ana');
  tell('ana');
  tell();
  expect(heard).toEqual(['ana']);
  store();
  tell('ben');
  expect(heard).toEqual(['ana', 'nobody']);
  store('ben');
  store('ben');
  expect(heard).toEqual(['ana', 'nobody', 'ben']);
});
