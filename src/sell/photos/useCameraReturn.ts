/** Only Android ends an app whose camera is open. */
export function useCameraReturn() {}
