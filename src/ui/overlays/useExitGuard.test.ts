import { createExitPermit } from './useExitGuard';

const later = () => {
  let answer!: (mayLeave: boolean) => void;
  const ask = jest.fn(() => new Promise<boolean>((resolve) => (answer = resolve)));
  return { ask, answer: (mayLeave: boolean) => answer(mayLeave) };
};

test('going back again while the question is open asks no second time', async () => {
  const permit = createExitPermit();
  const { ask, answer } = later();
  const first = permit.request(ask);
  await expect(permit.request(ask)).resolves.toBe(false);
  answer(true);
  await expect(first).resolves.toBe(true);
  expect(ask).toHaveBeenCalledTimes(1);
});

test('after a no or a failed question the next attempt asks again; after a yes none does', async () => {
  const permit = createExitPermit();
  await expect(permit.request(async () => false)).resolves.toBe(false);
  await expect(permit.request(() => Promise.reject(new Error('no window')))).resolves.toBe(false);
  await expect(permit.request(async () => true)).resolves.toBe(true);
  const unused = jest.fn();
  await expect(permit.request(unused)).resolves.toBe(true);
  expect(unused).not.toHaveBeenCalled();
});

test('a screen that has saved leaves without a question, even with one still open', async () => {
  const permit = createExitPermit();
  const { ask, answer } = later();
  const pending = permit.request(ask);
  permit.allow();
  await expect(permit.request(ask)).resolves.toBe(true);
  answer(false);
  await pending;
  expect(ask).toHaveBeenCalledTimes(1);
});
