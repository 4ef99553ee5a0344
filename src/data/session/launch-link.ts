import { getInitialURL } from 'expo-linking';

/** The link that opened the app, if one did. */
export const getLaunchLink = () => getInitialURL();
