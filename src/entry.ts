import '@/data/session/launch-link';
import 'expo-router/entry';
