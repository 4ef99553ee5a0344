import { translatorOf } from '@/ui/i18n';

import { posterModel } from './poster-model';

const LISTING: Parameters<typeof posterModel>[0] = {
  id: '7',
  title: ' Lámpara \n de  latón ',
  priceMxn: 500,
  originalPriceMxn: null,
  condition: null,
  status: 'active',
  createdAt: '2026-03-15T18:00:00Z',
  photoPath: null,
  avatarPath: null,
  cityLabel: null,
  sellerName: 'Ana',
};

it.each<[Partial<typeof LISTING>, object]>([
  [{}, { title: 'Lámpara de latón', sellerMeta: 'Sells on Brivola', soldLabel: null }],
  [{ cityLabel: 'Puebla' }, { sellerMeta: 'Puebla · Sells on Brivola' }],
  [{ originalPriceMxn: 500 }, { originalPrice: null }],
  [{ originalPriceMxn: 800 }, { originalPrice: 'MX$800' }],
  [
    { priceMxn: 0, condition: 'like_new' },
    { price: 'Free', conditionLabel: 'Like new' },
  ],
  [{ status: 'sold' }, { soldLabel: 'SOLD' }],
  [{ title: `${'a'.repeat(119)} ${'b'.repeat(10)}` }, { title: `${'a'.repeat(119)}…` }],
  [{ title: '🌵'.repeat(130) }, { title: `${'🌵'.repeat(120)}…` }],
])('words a card for %j', (change, expected) => {
  expect(posterModel({ ...LISTING, ...change }, translatorOf('en'), 'en')).toMatchObject(expected);
});
