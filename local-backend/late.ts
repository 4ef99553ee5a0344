import type { Handler } from './http';

const [least = 0, most = 0] = (process.env.LATE ?? '').split('-').map(Number);

const travel = () =>
  new Promise((arrive) => setTimeout(arrive, (least + Math.random() * (most - least)) / 2));

/**
 * With LATE=30-600 each request and its answer take that many milliseconds, at random, so that they
 * overtake each other as they do online. Without it they take turns.
 */
export const withTravel =
  (handle: Handler): Handler =>
  async (request, backend) => {
    if (!most || request.method === 'OPTIONS') return handle(request, backend);
    await travel();
    const response = await handle(request, backend);
    await travel();
    return response;
  };
