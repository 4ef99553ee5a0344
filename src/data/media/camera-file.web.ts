export const findCameraPhoto = () => undefined;
