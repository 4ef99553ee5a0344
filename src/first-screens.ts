// A phone has all screens in one file.
export {};
