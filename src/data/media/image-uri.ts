/** Edited files stay in the cache folder, which the system clears when it needs the room. */
export function releaseImageUri(_uri: string, _keptUri?: string) {}

export const withImagesKept = <Result>(_uris: string[], work: () => Promise<Result>) => work();
