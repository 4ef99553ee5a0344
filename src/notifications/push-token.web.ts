// Browsers get no pushes: they have nothing to switch, register or remove.

export async function switchPush() {}

export async function unregisterPushToken() {}
