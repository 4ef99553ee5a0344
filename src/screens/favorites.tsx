export { FavoritesScreen as default } from '@/browse/favorites/FavoritesScreen';
