import { imageWatermarkLabel, imageWatermarkLayout } from './watermark-layout';

it.each([
  [
    1080,
    1440,
    { x: 837, y: 1319, width: 216, height: 63, label: { y: 1385, height: 28, fontSize: 23 } },
  ],
  [4000, 3000, { x: 3670, width: 290, height: 85, label: { height: 34, fontSize: 28 } }],
  [100, 100, { x: 70, y: 72, width: 24, height: 7, label: { y: 82, height: 12, fontSize: 10 } }],
  [50, 400, { width: 20 }],
])('places the watermark of a %i × %i image', (width, height, layout) => {
  expect(imageWatermarkLayout(width, height, true)).toMatchObject(layout);
});

it('leaves no room for a label that is missing', () => {
  expect(imageWatermarkLayout(1080, 1440)).toMatchObject({ y: 1440 - 27 - 63, label: null });
});

it.each([
  [' \n ', null],
  ['  Ana \t López ', 'Ana López'],
  [`${'a'.repeat(39)}🌵🌵`, `${'a'.repeat(39)}🌵`],
])('makes a label of %j', (text, label) => {
  expect(imageWatermarkLabel(text)).toBe(label);
});
