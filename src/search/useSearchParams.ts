import { useRoute } from 'expo-router/react-navigation';

import { readSearchParams } from './route-params';

/** From the route itself: the router's own hook decodes values a second time, "%20" into a space. */
export const useSearchParams = () => readSearchParams(useRoute().params);
