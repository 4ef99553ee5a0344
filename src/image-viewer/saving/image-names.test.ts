import { imageFilename, imageMimeType } from './image-names';

it.each([
  [{ uri: 'https://m.test/a/b%20c.png?token=x/y' }, 'b-20c.png'],
  [{ uri: 'https://m.test/a/' }, 'brivola-7.jpg'],
  [{ uri: 'https://m.test/a.png', filename: ' photo.GIF ' }, 'photo.GIF'],
  [{ uri: 'https://m.test/a.png', filename: 'photo' }, 'photo.jpg'],
  [{ uri: 'https://m.test/a.png', filename: '../../año' }, '..-..-a-o.jpg'],
])('names %j as %s', (image, name) => {
  expect(imageFilename({ id: '7', ...image })).toBe(name);
});

it.each([
  ['x.WEBP', undefined, 'image/webp'],
  ['x', undefined, 'image/jpeg'],
  ['x.png', 'image/heic', 'image/heic'],
  ['x.png', 'application/octet-stream', 'image/png'],
])('takes %s of type %s for %s', (name, given, type) => {
  expect(imageMimeType(name, given)).toBe(type);
});
