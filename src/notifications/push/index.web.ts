// Browsers get no pushes and have no icon to put a badge on.
export function usePushRegistration() {}
export function useNotificationResponseNavigation() {}
export function useNotificationBadgeSync() {}
