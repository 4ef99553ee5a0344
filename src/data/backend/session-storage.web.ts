/** The browser's own storage, which the backend client uses when none is given. */
export const sessionStorage = undefined;
