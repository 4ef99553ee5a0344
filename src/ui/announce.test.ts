import { announce } from './announce.web';

test('of two announcements at once a screen reader hears both, and the next one alone', () => {
  jest.useFakeTimers();
  const region = { setAttribute: jest.fn(), style: {}, textContent: '' };
  const body = { appendChild: () => region };
  Object.assign(globalThis, { document: { createElement: () => region, body } });

  announce('Ana: Hola');
  announce('Ana: ¿Sigue disponible?');
  expect(region.textContent).toBe('');
  jest.runAllTimers();
  expect(region.textContent).toBe('Ana: Hola\nAna: ¿Sigue disponible?');

  announce('Ana: Gracias');
  jest.runAllTimers();
  expect(region.textContent).toBe('Ana: Gracias');
});
