export { ai } from './ai';
export { deleteAccount } from './delete-account';
export { privacy } from './privacy';
export { support } from './support';
export { terms } from './terms';
