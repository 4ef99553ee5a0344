import '@/data/session/launch-link';
import 'expo-router/entry';
import './first-screens';
