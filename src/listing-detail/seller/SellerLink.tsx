import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

import { profileName } from '@/data/format';
import type { SellerProfile } from '@/data/listings/listing';
import { Avatar } from '@/ui/controls/Avatar';
import type { PressFeedback } from '@/ui/controls/press-feedback';
import { Pressable } from '@/ui/controls/Pressable';
import { useTranslate } from '@/ui/i18n';
import { spoken } from '@/ui/spoken';
import { useTheme } from '@/ui/theme';

import { trustSummary, type Ratings } from './trust';

type SellerLinkProps = {
  seller: SellerProfile;
  reviewStats?: Ratings;
  isOnline: boolean;
  avatarSize: number;
  feedback: PressFeedback;
  style: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** The seller's picture and what is said beside it, as the way to their profile. */
export function SellerLink({
  seller,
  reviewStats,
  isOnline,
  avatarSize,
  children,
  ...look
}: SellerLinkProps) {
  const theme = useTheme();
  const router = useRouter();
  const { translate, language } = useTranslate();
  const name = profileName(seller);
  return (
    <Pressable
      {...look}
      accessibilityRole="button"
      accessibilityLabel={spoken(
        name,
        trustSummary(seller, reviewStats, language),
        translate('listing.detail.viewProfile'),
      )}
      onPress={() => router.navigate(`/user/${seller.id}`)}
    >
      <Avatar
        size={avatarSize}
        avatarUrl={seller.avatar_url}
        name={name}
        online={isOnline}
        onlineAccessibilityLabel={translate('presence.online')}
        badgeBorderColor={theme.background}
      />
      {children}
    </Pressable>
  );
}
