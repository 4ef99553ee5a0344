import { fillSlots, lacksImminentRow, placeRows, rowsInReach } from './masonry-slots';

const rows = Array.from({ length: 400 }, (_, index) => ({ id: `${index}` }));
const heights = new Map(rows.map(({ id }, index) => [id, 250 + ((index * 37) % 120)]));
const { places } = placeRows(rows, 2, heights);
const reachAt = (top: number) => rowsInReach(places, { top, height: 800 });

test('each row goes under the shortest column, and further rows move none', () => {
  const known = new Map([
    ['0', 500],
    ['1', 200],
    ['2', 200],
    ['3', 300],
  ]);
  const layout = placeRows(rows.slice(0, 4), 2, known);
  expect(layout.places.map(({ column, top }) => [column, top])).toEqual([
    [0, 0],
    [1, 0],
    [1, 200],
    [1, 400],
  ]);
  expect(layout.height).toBe(700);
  expect(placeRows(rows, 2, known).places.slice(0, 4)).toEqual(layout.places);
});

test('scrolling down and back finds every row drawn in time, by the same few cells', () => {
  const down = Array.from({ length: 500 }, (_, step) => step * 100);
  let slots = fillSlots([], reachAt(0));
  for (const top of [...down, ...[...down].reverse()]) {
    expect(lacksImminentRow(slots, reachAt(top))).toBe(false);
    slots = fillSlots(slots, reachAt(top));
  }
  expect(slots.length).toBeLessThan(30);
  expect(new Set(slots).size).toBe(slots.length);
});

test('after a jump one step fills the view', () => {
  const slots = fillSlots([], reachAt(0));
  expect(lacksImminentRow(slots, reachAt(30_000))).toBe(true);
  expect(lacksImminentRow(fillSlots(slots, reachAt(30_000)), reachAt(30_000))).toBe(false);
});

test('a list without a size draws nothing', () => {
  expect(rowsInReach(places, { top: 0, height: 0 })).toEqual([]);
});

test('the row with the focus keeps its cell', () => {
  const slots = fillSlots([], reachAt(0));
  expect(fillSlots(slots, reachAt(30_000))).not.toContain('0');
  expect(fillSlots(slots, reachAt(30_000), '0')).toContain('0');
});
