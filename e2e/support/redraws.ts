import type { Page } from '@playwright/test';

// React tells its developer tools of every commit, in a production build too. A component that
// ran has the first bit of its flags set; a subtree that was skipped keeps its children.
const WATCH = `
  window.redraws = [];
  window.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
    supportsFiber: true,
    renderers: new Map(),
    inject: () => 1,
    onCommitFiberRoot(_id, root) {
      (function visit(fiber) {
        for (; fiber; fiber = fiber.sibling) {
          const before = fiber.alternate;
          const isComponent = [0, 1, 11, 15].includes(fiber.tag);
          if (isComponent && (!before || fiber.flags & 1)) {
            let drawn = fiber;
            while (drawn && drawn.tag !== 5) drawn = drawn.child;
            window.redraws.push(drawn ? drawn.stateNode.textContent : '');
          }
          if (!before || before.child !== fiber.child) visit(fiber.child);
        }
      })(root.current);
    },
  };
`;

/** Call before the page loads. Gives a function that lists, by their text, the components an action rebuilds. */
export async function watchRedraws(page: Page) {
  await page.addInitScript(WATCH);
  return async (action: () => Promise<unknown>) => {
    await page.evaluate('window.redraws = []');
    await action();
    return page.evaluate<string[]>('window.redraws');
  };
}

type Fiber = {
  child: Fiber | null;
  sibling: Fiber | null;
  alternate: Fiber | null;
  flags: number;
  type: unknown;
  memoizedProps: { id?: string; title?: string; priceMxn?: number } | null;
};

/** Listens to React as its developer tools do; answers the cards drawn again since it was last asked. */
export async function watchCardRedraws(page: Page) {
  await page.addInitScript(() => {
    const PERFORMED_WORK = 1;
    const redrawn = new Set<string>();
    function visit(fiber: Fiber | null, title?: string) {
      for (; fiber; fiber = fiber.sibling) {
        const props = fiber.memoizedProps;
        const owner = props?.id && props.priceMxn !== undefined ? props.title : title;
        if (owner && fiber.flags & PERFORMED_WORK) redrawn.add(owner);
        if (fiber.child !== fiber.alternate?.child) visit(fiber.child, owner);
      }
    }
    Object.assign(window, {
      redrawn,
      __REACT_DEVTOOLS_GLOBAL_HOOK__: {
        supportsFiber: true,
        inject: () => 1,
        onCommitFiberRoot: (_: number, root: { current: Fiber }) => visit(root.current),
      },
    });
  });
  return () =>
    page.evaluate(() => {
      const { redrawn } = window as unknown as { redrawn: Set<string> };
      const titles = [...redrawn];
      redrawn.clear();
      return titles;
    });
}
