import { channelShareUrl } from './links';

const payload = { title: 'Té', message: "Té & pan (it's ~1!)", url: 'https://b.test/listing/7' };
const MESSAGE = "T%C3%A9%20%26%20pan%20(it's%20~1!)";
const LINK = 'https%3A%2F%2Fb.test%2Flisting%2F7';

it.each([
  ['whatsapp', `https://wa.me/?text=${MESSAGE}%0A${LINK}`],
  ['facebook', `https://www.facebook.com/sharer/sharer.php?u=${LINK}`],
  ['telegram', `https://t.me/share/url?url=${LINK}&text=${MESSAGE}`],
  ['x', `https://x.com/intent/post?url=${LINK}&text=${MESSAGE}`],
] as const)('addresses %s', (channel, address) => {
  expect(channelShareUrl(channel, payload)).toBe(address);
});
