/** Browsers get no pushes, so they have nothing to remove. */
export async function unregisterPushToken() {}
