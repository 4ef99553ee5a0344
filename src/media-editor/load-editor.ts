export const loadEditor = () => import('./MediaEditor');
