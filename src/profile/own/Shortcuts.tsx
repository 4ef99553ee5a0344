import { useRouter, type Href } from 'expo-router';

import type { ProfileOverview } from '@/data/profile-data';
import { useUserId } from '@/data/session';
import { useTranslate } from '@/ui/i18n';

import { ShortcutGrid } from '../ShortcutGrid';

const ICONS = {
  favorites: 'heart-outline',
  history: 'time-outline',
  savedSearches: 'bookmark-outline',
  following: 'people-outline',
  listings: 'pricetags-outline',
  purchases: 'bag-check-outline',
  sales: 'cash-outline',
  reviews: 'star-outline',
} as const;

export function Shortcuts({ profile, activityCounts, listings, reviewStats }: ProfileOverview) {
  const router = useRouter();
  const { translate } = useTranslate();
  const ownId = useUserId();
  const unsold = listings.filter(({ status }) => status !== 'sold');

  const shortcut = (key: keyof typeof ICONS, address: Href, count?: number) => ({
    key,
    icon: ICONS[key],
    label: translate(`profile.shortcuts.${key}`),
    count,
    onPress: () => router.push(address),
  });

  return (
    <>
      <ShortcutGrid
        title={translate('profile.sections.activity')}
        items={[
          shortcut('favorites', '/favorites', activityCounts.favorites),
          shortcut('history', '/history', activityCounts.history),
          shortcut('savedSearches', '/saved-searches'),
          shortcut('following', '/follows?tab=following', profile.following_count),
        ]}
      />
      <ShortcutGrid
        title={translate('profile.sections.transactions')}
        items={[
          shortcut('listings', '/my-listings', unsold.length),
          shortcut('purchases', '/transactions?role=buyer', activityCounts.purchases),
          shortcut('sales', '/transactions?role=seller', activityCounts.sales),
          shortcut('reviews', `/user/${ownId}?tab=reviews`, reviewStats?.rating_count),
        ]}
      />
    </>
  );
}
