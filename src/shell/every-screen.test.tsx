import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { ExpoRoot, router, type Href } from 'expo-router';
import { getMockContext } from 'expo-router/build/testing-library/mock-config';

import { supabase } from '@/data/backend';
import { queryClient } from '@/data/query-client';
import { addListings } from '@/data/testing/listings';
import { createAccount, signIn } from '@/data/testing/people';

jest.mock('@react-native-community/netinfo', () => ({ configure() {}, addEventListener() {} }));
jest.mock('@/notifications/push', () => jest.requireActual('@/notifications/push/index.web'));
jest.mock('@/auth/captcha/TurnstileWidget', () => ({ TurnstileWidget: () => null }));
jest.mock('@shopify/react-native-skia', () => ({}));
jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => {
  const window = () => ({ x: 0, y: 0, width: 400, height: 900 });
  return {
    ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
    measureParentSize: window,
    measureFirstChildLayout: window,
    measureItemLayout: () => ({ x: 0, y: 0, width: 200, height: 100 }),
  };
});

const backend = withLocalBackend();
const screens = getMockContext('src/screens');

const ADDRESSES = screens
  .keys()
  .filter((file) => !/_layout|workbench|gallery|\(tabs\)\/sell/.test(file))
  .map((file) => file.replace(/^\.|\/\(\w+\)|(\/index)?\.tsx$/g, '') || '/');

/** What fills the place of an id, by the first part of the address. */
let ids: Record<string, string | undefined>;

/** A seller, signed in, with a listing on offer and one that has been bargained for and sold. */
beforeAll(async () => {
  const seller = await createAccount(backend.current);
  const buyer = await createAccount(backend.current);
  const [listing, sold] = await addListings(seller.id, { count: 2 });
  await signIn(backend.current, buyer.email);
  await supabase.rpc('make_offer', { p_listing_id: sold!, p_amount_mxn: 1 }).throwOnError();
  const first = async (table: string) => (await sql<{ id: string }>(`table ${table}`))[0]!.id;
  await signIn(backend.current, seller.email);
  const offer = { p_offer_id: await first('listing_offers'), p_accept: true };
  await supabase.rpc('respond_to_offer', offer).throwOnError();
  const handoff = { p_handoff_id: await first('listing_handoffs') };
  await supabase.rpc('mark_handoff_delivered', handoff).throwOnError();
  await signIn(backend.current, buyer.email);
  await supabase.rpc('confirm_handoff_received', handoff).throwOnError();
  await signIn(backend.current, seller.email);
  const sale = await first('listing_sales');
  ids = { listing, user: seller.id, chat: await first('conversations'), sale, review: sale };
});

/** Lists draw their rows, and forms their fields, only once they know their room. */
function layOut() {
  const layout = { x: 0, y: 0, width: 400, height: 800 };
  for (const view of screen.UNSAFE_root.findAll(({ type }) => typeof type === 'string')) {
    if (view.props.onLayout) fireEvent(view, 'layout', { nativeEvent: { layout }, persist() {} });
  }
}

const titleFields = () => screen.queryAllByDisplayValue('Silla').length;

async function settle() {
  await act(async () => {});
  await waitFor(() => expect(queryClient.isFetching()).toBe(0));
}

test.each(ADDRESSES)('a phone draws %s', async (address) => {
  const errors = jest.spyOn(console, 'error').mockImplementation(() => {});
  // The chat's list says that it can't find its end without real measures.
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const id = ids[address.split('/')[1]!] ?? 'none';
  render(<ExpoRoot context={screens} location="/" />);
  await settle();
  act(() => router.navigate(address.replace(/\[\w+\]/, id) as Href));
  await settle();
  layOut();
  await settle();

  // Outside a text, a string or a number is an error on a phone; a browser just shows it.
  const bareTexts = screen.UNSAFE_root.findAll(({ type }) => typeof type === 'string')
    .filter(({ type }) => !/^Text/.test(String(type)))
    .flatMap(({ children }) => children.filter((child) => typeof child === 'string'));
  const complaints = errors.mock.calls.filter(([text]) => !/\bact\(/.test(String(text)));
  errors.mockClear();
  if (id !== 'none' && address.includes('['))
    expect(screen.queryAllByText(/Silla/).length + titleFields()).toBeGreaterThan(0);
  expect(bareTexts).toEqual([]);
  expect(complaints.map((parts) => parts.join(' ').slice(0, 300))).toEqual([]);
});
