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
