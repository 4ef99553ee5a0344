export { useNotificationBadgeSync } from './useNotificationBadgeSync';
export { useNotificationResponseNavigation } from './useNotificationResponseNavigation';
export { usePushRegistration } from './usePushRegistration';
