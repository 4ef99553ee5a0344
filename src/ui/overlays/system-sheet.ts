import { useState } from 'react';

import { createCount } from './count';

const sheets = createCount();

/**
 * Opens a system sheet that always tells of its end from inside a window. On iOS, where windows
 * would cover it, they step aside meanwhile.
 */
export async function underSystemSheet<Result>(open: () => Promise<Result>) {
  const leave = sheets.enter();
  try {
    return await open();
  } finally {
    leave();
  }
}

/** Whether a system sheet has opened above this window. One that never answers hides no later window. */
export function useIsSystemSheetUp() {
  const sheetsUp = sheets.useCount();
  const [sheetsBefore] = useState(sheetsUp);
  return sheetsUp > sheetsBefore;
}
