export { downloadBytes as readImageBytes } from './download';
