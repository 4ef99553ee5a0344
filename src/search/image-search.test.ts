import Localisation from '@/ui/i18n';

import { imageSearchErrorTitle } from './image-search';
import { cardSize } from './ImageSearchOverlay';

jest.mock('@/data/backend', () => ({}));

test.each([
  [new Error('camera_permission_denied'), 'Allow camera access to take a photo.'],
  [new Error('quota: rate_limited'), 'Too many photo searches. Give it a moment.'],
  [new Error('search_by_image_failed'), "We couldn't search with that photo"],
  ['rate_limited', "We couldn't search with that photo"],
])('%p is told as "%s"', (error, title) => {
  Localisation.setLanguage('en');
  expect(imageSearchErrorTitle(error, Localisation.translate)).toBe(title);
});

test.each([
  ['a portrait photo keeps its shape', [3000, 4000], 390, [265.2, 353.6]],
  ['a very tall one is cut', [1000, 4000], 390, [265.2, 438.88]],
  ['one without a size is 4 by 3, and no card is wider than 320', [0, 0], 1200, [320, 240]],
] as const)('%s', (_, [width, height], windowWidth, card) => {
  expect(cardSize({ uri: '', width, height }, { width: windowWidth, height: 844 })).toEqual({
    width: expect.closeTo(card[0]),
    height: expect.closeTo(card[1]),
  });
});
