import { DEMO_USERS } from '../local-backend/demo/users';
import type { Preview } from '../scripts/preview';
import { patience } from '../scripts/machine';

import { inspectorOf } from './support/page-faults';
import { logIn } from './support/people';
import { ROUTES } from './support/routes';
import { expect, test } from './support/test';

const NONSENSE_IDS = ['00000000-0000-4000-8000-000000000000', 'nonsense'];

const SELLERS = `seller_id = (select id from auth.users where email = $1)`;

/** Where the demo data has an id for the addresses that begin so; $1 is the demo seller. */
const REAL_IDS: Record<string, string> = {
  '/chat/': `conversations where ${SELLERS} order by last_message_at desc nulls last`,
  '/listing/': `listings where ${SELLERS} and status = 'active' order by created_at`,
  '/moderation/': `reports where $1 <> '' order by created_at`,
  '/moderation/appeals/': `private.appeals where $1 <> '' order by created_at`,
  '/review/': `listing_sales where ${SELLERS} order by sold_at desc`,
  '/sale/': `listing_sales where ${SELLERS} order by sold_at`,
  '/user/': `auth.users where email = $1`,
};

type DemoRole = (typeof DEMO_USERS)[number]['role'];

const demoUser = (role: DemoRole) => DEMO_USERS.find((user) => user.role === role)!;

async function addressesOf(route: string, { sql }: Preview) {
  const [start, end] = route.split(/\[\w+\]/) as [string, string?];
  if (end === undefined) return [route];
  expect(Object.keys(REAL_IDS)).toContain(start);
  const query = `select id from ${REAL_IDS[start]} limit 1`;
  const [real] = await sql<{ id: string }>(query, demoUser('seller').email);
  return [real!.id, ...NONSENSE_IDS].map((id) => start + id + end);
}

const SHARES = 3;
const shareOf = (share: number) => ROUTES.filter((_, index) => index % SHARES === share);

// A page is opened at the first width and then brought to the second.
const VISITS: { role?: DemoRole; routes: string[]; widths: [number, number] }[] = [
  ...Array.from({ length: SHARES }, (_, share) => shareOf(share)).flatMap(
    (routes): typeof VISITS => [
      { routes, widths: [320, 1280] },
      { role: 'seller', routes, widths: [1280, 320] },
    ],
  ),
  {
    role: 'moderator',
    routes: ROUTES.filter((route) => route.startsWith('/moderation')),
    widths: [320, 1280],
  },
];

test.describe.configure({ mode: 'parallel', timeout: patience(400_000) });

for (const { role, routes, widths } of VISITS) {
  test(`a ${role ?? 'guest'} opens ${routes.length} addresses, the first ${routes[0]}`, async ({
    page,
    preview,
  }) => {
    const inspector = inspectorOf(page);
    const found: string[] = [];
    const inspected = new Set<string>();
    if (role) await logIn(page, demoUser(role));

    async function visit(address: string) {
      for (const width of widths) {
        await page.setViewportSize({ width, height: 800 });
        if (width === widths[0]) await page.goto(address);
        await inspector.settled();
        // Many addresses lead to the same few screens.
        const screen = `${new URL(page.url()).pathname} at ${width}`;
        if (inspected.has(screen)) return;
        inspected.add(screen);
        found.push(...(await inspector.faults()).map((fault) => `${screen}: ${fault}`));
      }
    }

    for (const route of routes) {
      for (const address of await addressesOf(route, preview)) {
        await test.step(address, () => visit(address));
      }
    }
    expect(found).toEqual([]);
  });
}
