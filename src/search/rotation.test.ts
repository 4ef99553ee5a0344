import { buildRotation, phaseIndex, startRotationTicker } from './rotation';

test('the rotation drops blanks and repeats and holds the prompt with eight keywords', () => {
  expect(buildRotation('Buscar', [' lamp ', 'Lamp', '', 'sofa', 'buscar '])).toEqual([
    'Buscar',
    'lamp',
    'sofa',
  ]);
  const many = Array.from({ length: 12 }, (_, index) => `k${index}`);
  expect(buildRotation('Buscar', many)).toEqual(['Buscar', ...many.slice(0, 8)]);
});

test.each([
  [30_000, 9, 7],
  [36_000, 9, 0],
  [36_000, 0, 0],
])('at %i ms with %i entries the phase is %i', (time, count, phase) => {
  expect(phaseIndex(time, count)).toBe(phase);
});

test('the ticker starts at once and keeps to whole intervals of the clock', () => {
  jest.useFakeTimers({ now: 10_500 });
  const phases: number[] = [];
  const stop = startRotationTicker(3, (phase) => phases.push(phase));
  expect(phases).toEqual([2]);
  jest.advanceTimersByTime(1499);
  expect(phases).toEqual([2]);
  jest.advanceTimersByTime(1);
  expect(phases).toEqual([2, 0]);
  stop();
  jest.advanceTimersByTime(10_000);
  expect(phases).toEqual([2, 0]);
  jest.useRealTimers();
});
