export { ComingSoonScreen as NotFoundScreen } from './ComingSoonScreen';
