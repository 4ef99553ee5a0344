/*
 * Checks reads through the client against one running backend, with a completed deal as the data.
 * The tests don't write, so they don't depend on each other's order.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { startBackend, type RunningBackend } from '../start';
import { completeDeal, type Person } from '../test-deal';

let backend: RunningBackend;
let buyer: Person;
let conversationId: string;

before(async () => {
  backend = await startBackend();
  ({ buyer, conversationId } = await completeDeal(backend));
});

after(() => backend.close());

test('filters, order and limits of embedded tables', async () => {
  const { app } = buyer;
  // The one favorite belongs to a listing that is no longer active. Because the embed is inner, a
  // filter on the listing removes the favorite itself from the count.
  const sold = () =>
    app.from('listing_favorites').select('created_at, listings!inner(id)', { count: 'exact' });
  assert.equal((await sold().in('listings.status', ['active', 'sold'])).count, 1);
  assert.equal((await sold().eq('listings.status', 'active')).count, 0);

  // Order and limit apply to the messages within each conversation, not to the conversations.
  const chats = await app
    .from('conversations')
    .select('id, messages(created_at)')
    .order('created_at', { referencedTable: 'messages', ascending: false })
    .limit(1, { referencedTable: 'messages' });
  const newest = await app
    .from('messages')
    .select('created_at')
    .eq('conversation_id', conversationId)
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .limit(1)
    .single();
  assert.deepEqual(chats.data?.[0]?.messages, [newest.data]);
});

test('a page that starts after the last row seen', async () => {
  const page = () =>
    buyer.app
      .from('listings')
      .select('id, created_at')
      .in('status', ['active', 'sold'])
      .order('created_at', { ascending: false })
      .order('id', { ascending: false })
      .limit(1);
  const [first] = (await page()).data!;
  const { created_at: time, id } = first!;
  // In descending order the next row is older, or equally old with a smaller id. Without the
  // second part, rows that share a timestamp could be skipped.
  const next = await page().or(`created_at.lt.${time},and(created_at.eq.${time},id.lt.${id})`);
  assert.equal(next.error, null);
  assert.notEqual(next.data?.[0]?.id, id);
  assert.equal(next.data?.length, 1);
});

test('counts without rows', async () => {
  const head = { count: 'exact', head: true } as const;
  const { count, data } = await buyer.app.from('cities').select('id', head).gt('population', 1e6);
  assert(count! > 3 && count! < 30);
  assert.equal(data, null);
  // Both ends of the range count, so 5 to 9 is five rows, while the count ignores the range.
  const page = await buyer.app.from('cities').select('id', { count: 'exact' }).range(5, 9);
  assert.equal(page.data?.length, 5);
  assert(page.count! > 1000);
});
