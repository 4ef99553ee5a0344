import type { Page } from '@playwright/test';

import { patience } from '../scripts/machine';

import { controlConnection, threadOf } from './support/chat';
import { arrangeTrade, type Party } from './support/deal-calls';
import { logIn } from './support/people';
import { expect, test } from './support/test';

const BURST = 20;

async function sitDown(page: Page, person: Party, letter: string) {
  const setConnected = await controlConnection(page);
  const thread = threadOf(page);
  const row = page.getByRole('button').filter({ hasText: /Sofía Vega|Bruno Cano/, visible: true });
  let written = 0;
  await logIn(page, person);
  await page.getByRole('tab', { name: 'Chats' }).click();

  return {
    page,
    thread,
    setConnected,
    enter: () => row.last().click(),
    leave: () => page.getByRole('button', { name: 'Volver' }).click(),
    expectUnread: (count: number) =>
      expect(
        page.getByRole('tab', { name: count ? `Chats, ${count} sin leer` : 'Chats', exact: true }),
      ).toBeVisible({ timeout: 30_000 }),
    async burst(count = BURST) {
      await thread.input.focus();
      for (let each = 0; each < count; each++) {
        await page.keyboard.insertText(`${letter}${++written}`);
        await page.keyboard.press('Enter');
      }
    },
    settled: () => expect(thread.sending).toHaveCount(0, { timeout: 30_000 }),
  };
}

test('200 messages end as one list, through drops and comings and goings', async ({
  page,
  browser,
  preview,
}) => {
  test.setTimeout(patience(300_000));
  const { buyer, seller, conversationId } = await arrangeTrade(preview);
  const ana = await sitDown(page, buyer, 'A');
  const beto = await sitDown(await browser.newPage(), seller, 'B');
  const both = [ana, beto];
  const stored = async () =>
    (
      await preview.sql<{ body: string }>(
        'select body from messages where conversation_id = $1 order by created_at, id',
        conversationId,
      )
    ).map(({ body }) => body);
  /** Waits for what is under way, and lets a minute pass for the limit on messages. */
  async function reach(count: number) {
    await expect.poll(stored, { timeout: 60_000 }).toHaveLength(count);
    await preview.sql(
      'delete from private.usage_log where user_id in ($1, $2)',
      buyer.id,
      seller.id,
    );
  }

  for (const each of both) await each.enter();
  await Promise.all(both.map((each) => each.burst()));
  await reach(40);

  await test.step('one is cut off while the other writes, and writes into the void', async () => {
    await ana.settled();
    await ana.setConnected(false);
    await Promise.all([beto.burst(), ana.burst(5)]);
    await reach(60);
    await expect(ana.thread.retry).toHaveCount(5);
    await ana.setConnected(true);
    await expect(ana.thread.text('B40')).toBeVisible({ timeout: 30_000 });
    // They stand above what Beto has written since, out of a phone's sight.
    await ana.page.setViewportSize({ width: 412, height: 4000 });
    for (let left = 5; left > 0; left--) {
      await expect(ana.thread.retry).toHaveCount(left);
      await ana.thread.retry.first().click();
      await ana.settled();
    }
    await ana.page.setViewportSize({ width: 412, height: 860 });
    await ana.burst(15);
    await reach(80);
  });

  await test.step('each leaves in turn, with their own messages still on their way', async () => {
    await beto.burst();
    await beto.leave();
    await reach(100);
    await ana.burst();
    await reach(120);
    await beto.expectUnread(20);
    await beto.enter();
    await expect(beto.thread.text('A60')).toBeVisible();
    await ana.leave();
    await ana.expectUnread(0);
    await ana.setConnected(false);
    await beto.burst();
    await reach(140);
    await ana.setConnected(true);
    await ana.expectUnread(20);
    await ana.enter();
  });

  await Promise.all(both.map((each) => each.burst()));
  await reach(180);
  await ana.burst();
  await reach(200);

  const all = await stored();
  expect(new Set(all).size).toBe(200);
  const counted = Array.from({ length: 100 }, (_, index) => `B${index + 1}`);
  expect(all.filter((body) => body.startsWith('B'))).toEqual(counted);
  for (const { page: window, thread, leave, expectUnread } of both) {
    // Tall enough for the list to draw all its rows.
    await window.setViewportSize({ width: 412, height: 16_000 });
    await expect(async () => {
      await thread.scrollBy(-20_000);
      expect((await thread.inView()).map(({ text }) => text)).toEqual(all);
    }).toPass({ timeout: 60_000 });
    await window.setViewportSize({ width: 412, height: 860 });
    await leave();
    await expectUnread(0);
  }
  await beto.page.close();
});
