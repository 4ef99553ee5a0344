import { withLocalBackend } from '@/data/testing/local-backend';

import { act, waitFor } from '@testing-library/react-native';

import { addListings } from '@/data/testing/listings';
import { createAccount, openScreen } from '@/data/testing/people';

import { useSimilarListings } from './useSimilarListings';

jest.mock('@/data/location/active-location', () => ({
  useActiveLocation: () => ({ location: { lat: 19.43, lng: -99.13 }, isHydrated: true }),
}));

const backend = withLocalBackend();

test('past the 200 ids that can be excluded, no listing comes twice and the list ends', async () => {
  const seller = await createAccount(backend.current);
  const [shown] = await addListings(seller.id, { count: 260 });
  const { result } = await openScreen(() => ({ ...useSimilarListings(shown) }));
  await waitFor(() => expect(result.current.hasNextPage).toBe(true));

  for (let pages = 2; result.current.hasNextPage && pages < 40; pages++) {
    await act(() => result.current.fetchNextPage());
    await waitFor(() => expect(result.current.data!.pages).toHaveLength(pages));
  }
  const ids = result.current.data!.pages.flat().map(({ id }) => id);
  expect(ids.length).toBeGreaterThan(200);
  expect(new Set(ids).size).toBe(ids.length);
  expect(result.current.hasNextPage).toBe(false);
});
