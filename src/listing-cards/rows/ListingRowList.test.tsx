import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import Localisation from '@/ui/i18n';

import type { ListingListRow } from '../listing-list-row';
import { ListingRowCard } from './ListingRowCard';
import { ListingRowList } from './ListingRowList';

const mockOpen = jest.fn();
jest.mock('../useOpenListing', () => ({ useOpenListing: () => mockOpen }));
jest.mock('@/data/session', () => ({}));
jest.mock('@/data/backend', () => ({}));

beforeEach(() => Localisation.setLanguage('en'));

const { translate } = Localisation;
const chair: ListingListRow = { id: 'chair', title: 'Chair', price_mxn: 250, status: 'active' };
const draft: ListingListRow = { id: 'draft', title: null, price_mxn: null, status: 'draft' };

const button = (name: string) => screen.findByRole('button', { name });

test('an owner opens, shares and bumps; a draft has no price and cannot be shared', async () => {
  const [onShare, bump] = [jest.fn(), jest.fn()];
  const list = (bumpPendingId?: string) => (
    <ListingRowList
      variant="owned"
      items={[chair, draft]}
      onShare={onShare}
      onBump={(row) => (row.status === 'active' ? bump : undefined)}
      bumpPendingId={bumpPendingId}
    />
  );
  render(list());
  expect(screen.getAllByText(/\$/)).toHaveLength(1);
  fireEvent.press(await button(translate('share.listingTitle')));
  fireEvent.press(await button(translate('myListings.bump')));
  fireEvent.press(await button(translate('myListings.untitledDraft')));
  expect([onShare.mock.calls, mockOpen.mock.calls]).toEqual([[[chair]], [['draft']]]);
  expect(bump).toHaveBeenCalledTimes(1);

  screen.rerender(list('chair'));
  expect(await button(translate('myListings.bump'))).toBeDisabled();
});

test('the empty view waits until loading has ended', async () => {
  const list = (loading: boolean) => (
    <ListingRowList
      variant="owned"
      items={[]}
      loading={loading}
      emptyComponent={<Text>None</Text>}
    />
  );
  render(list(true));
  await screen.findByRole('progressbar');
  expect(screen.queryByText('None')).toBeNull();
  screen.rerender(list(false));
  expect(screen.getByText('None')).toBeOnTheScreen();
});

test.each<[Partial<ListingListRow>, string[]]>([
  [{}, []],
  [{ cities: { name: 'Puebla' } }, ['Puebla']],
  [{ cities: { name: 'Puebla' }, meetup_place_name: 'Zócalo', want_count: 2 }, ['Zócalo', '·']],
  [{ want_count: 2 }, []],
])('a favorite with %j has the details %j', async (changes, texts) => {
  render(<ListingRowCard variant="favorite" listing={{ ...chair, ...changes }} />);
  await button('Chair');
  expect(['Puebla', 'Zócalo', '·'].filter((text) => screen.queryByText(text))).toEqual(texts);
});
