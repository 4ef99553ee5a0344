import { setPushEnabled } from './push/switch';

// Browsers get no pushes: they have nothing to register or remove, and the switch is only kept.

export const switchPush = (_userId: string | null, enabled: boolean) => setPushEnabled(enabled);

export async function unregisterPushToken() {}
