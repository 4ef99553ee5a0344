import type { Locator, Page } from '@playwright/test';

import { tapsAreTaken } from './gallery';
import { boxOf } from './locators';

export type Point = [x: number, y: number];

const between = ([ax, ay]: Point, [bx, by]: Point, part: number): Point => [
  ax + (bx - ax) * part,
  ay + (by - ay) * part,
];

/** A double tap on something that goes with the first: the second hits what has taken its place. */
export async function tapTwice(target: Locator) {
  const element = await target.elementHandle();
  const { x, y, width, height } = await boxOf(target);
  const secondTap = target.page().evaluate(
    async ([gone, left, top]) => {
      while (gone!.isConnected) await new Promise(requestAnimationFrame);
      for (let frame = 0; frame < 4; frame++) await new Promise(requestAnimationFrame);
      (document.elementFromPoint(left, top) as HTMLElement).click();
    },
    [element, x + width / 2, y + height / 2] as const,
  );
  await target.click();
  await secondTap;
}

/** Works a page with the mouse and with fingers. */
export class Hands {
  constructor(readonly page: Page) {}

  async drag(from: Point, ...through: Point[]) {
    await tapsAreTaken(this.page);
    await this.page.mouse.move(...from);
    await this.page.mouse.down();
    for (const point of through) await this.page.mouse.move(...point, { steps: 6 });
    await this.page.mouse.up();
  }

  /** Fingers that come down at these points; they stay down until they are lifted. */
  async touch(...start: Point[]) {
    await tapsAreTaken(this.page);
    const session = await this.page.context().newCDPSession(this.page);
    const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', points: Point[]) =>
      session.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: points.map(([x, y], id) => ({ x, y, id })),
      });
    let now = start;
    for (let count = 1; count <= start.length; count += 1) {
      await send('touchStart', start.slice(0, count));
    }
    return {
      async add(point: Point) {
        now = [...now, point];
        await send('touchStart', now);
      },
      async move(to: Point[], steps = 12) {
        const from = now;
        for (let step = 1; step <= steps; step += 1) {
          now = from.map((point, finger) => between(point, to[finger]!, step / steps));
          await send('touchMove', now);
        }
      },
      async lift() {
        await send('touchEnd', []);
        await session.detach();
      },
    };
  }

  /** Quick taps: all are on their way before the page has answered the first. */
  async tap([x, y]: Point, times = 1) {
    await tapsAreTaken(this.page);
    const session = await this.page.context().newCDPSession(this.page);
    const taps = Array.from({ length: times }, () => [
      session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] }),
      session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] }),
    ]);
    await Promise.all(taps.flat());
    await session.detach();
  }
}
