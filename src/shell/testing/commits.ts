let commits = 0;

// React looks for its developer tools once, when a renderer is loaded.
Object.assign(globalThis, {
  __REACT_DEVTOOLS_GLOBAL_HOOK__: {
    supportsFiber: true,
    inject: () => 1,
    onCommitFiberRoot: () => void commits++,
  },
});

/** How often React has drawn. Import this module before anything that draws. */
export const countCommits = () => commits;
