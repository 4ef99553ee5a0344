export * from './colors';
export * from './motion';
export * from './shadows';
export * from './space';
export * from './type';
