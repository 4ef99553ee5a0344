import { useRouter } from 'expo-router';

import { formatCityLabelCompact } from '@/data/location/cities';
import { useMyActivityCounts, type ProfileRow } from '@/data/profile-data';
import { useProfileReviewStats } from '@/deals/reviews/data/stats';
import type { IconName } from '@/ui/controls/Icon';
import { useTranslate, type TextKey } from '@/ui/i18n';

import { normalizeProfileBackgroundTheme } from '../../background-themes';
import { PhotoRow } from './PhotoRow';
import { ProfileEditRow, ProfileEditSection } from './ProfileEditSection';

const UNKNOWN = '—';

const FIELDS = {
  'display-name': { icon: 'text-outline', label: 'auth.displayName' },
  bio: { icon: 'chatbox-ellipses-outline', label: 'auth.bio' },
  username: { icon: 'at-outline', label: 'auth.username' },
  background: { icon: 'color-palette-outline', label: 'profile.edit.background' },
  interests: { icon: 'sparkles-outline', label: 'profile.edit.interests' },
  city: { icon: 'location-outline', label: 'auth.city' },
} satisfies Record<string, { icon: IconName; label: TextKey }>;

function FieldRow({ field, value }: { field: keyof typeof FIELDS; value?: string }) {
  const router = useRouter();
  const { translate } = useTranslate();
  return (
    <ProfileEditRow
      icon={FIELDS[field].icon}
      label={translate(FIELDS[field].label)}
      value={value || translate('profile.edit.notSet')}
      testID={`edit-profile-${field}`}
      onPress={() => router.navigate(`/account/edit-profile/${field}`)}
    />
  );
}

type SectionProps = { profile: ProfileRow };

export function IdentitySection({ profile }: SectionProps) {
  const { translate } = useTranslate();
  const theme = normalizeProfileBackgroundTheme(profile.background_theme);
  return (
    <ProfileEditSection title={translate('profile.edit.identitySection')}>
      <PhotoRow profile={profile} />
      <FieldRow field="display-name" value={profile.display_name?.trim()} />
      <FieldRow field="bio" value={profile.bio?.trim()} />
      <FieldRow field="username" value={`@${profile.username}`} />
      <FieldRow field="background" value={translate(`profile.edit.backgroundThemes.${theme}`)} />
    </ProfileEditSection>
  );
}

export function DiscoverySection({ profile }: SectionProps) {
  const { translate } = useTranslate();
  const count = profile.profile_interests.length;
  return (
    <ProfileEditSection title={translate('profile.edit.discoverySection')}>
      <FieldRow
        field="interests"
        value={count > 0 ? translate('profile.edit.interestsCount', { count }) : undefined}
      />
      <FieldRow
        field="city"
        value={formatCityLabelCompact(profile.cities) ?? translate('profile.edit.cityEmpty')}
      />
    </ProfileEditSection>
  );
}

export function ReputationSection({ profile }: SectionProps) {
  const router = useRouter();
  const { translate } = useTranslate();
  const stats = useProfileReviewStats(profile.id).data;
  const sales = useMyActivityCounts().data?.sales;
  const rating = stats?.rating_count
    ? `${Number(stats.rating_average).toFixed(1)} · ${stats.rating_count}`
    : UNKNOWN;

  return (
    <ProfileEditSection title={translate('profile.edit.reputationSection')}>
      <ProfileEditRow
        icon="star-outline"
        label={translate('profile.edit.rating')}
        value={rating}
        onPress={() => router.push(`/user/${profile.id}?tab=reviews`)}
      />
      <ProfileEditRow
        icon="bag-check-outline"
        label={translate('profile.edit.completedSales')}
        value={String(sales ?? UNKNOWN)}
        onPress={() => router.push('/transactions?role=seller')}
      />
      <ProfileEditRow
        icon="calendar-outline"
        label={translate('profile.edit.memberSince')}
        value={String(new Date(profile.created_at).getFullYear())}
      />
    </ProfileEditSection>
  );
}
