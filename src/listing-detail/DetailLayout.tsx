import type { ReactNode } from 'react';
import { View } from 'react-native';

import type { CompleteListing } from '@/data/listings/listing';
import { formatCityLabel } from '@/data/location/city-names';
import { SectionHeader } from '@/ui/controls/SectionHeader';
import { Text } from '@/ui/controls/Text';
import { useIsDesktop } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { Layout, Space } from '@/ui/tokens';

import { DeliveryCard } from './blocks/DeliveryCard';
import { ListingPriceBlock } from './blocks/ListingPriceBlock';
import { ListingSpecs } from './blocks/ListingSpecs';
import { HEADING_SIZE, PageLayout } from './page-layout';
import { QuietAction } from './QuietAction';
import { ListingSellerCard } from './seller/ListingSellerCard';
import { SellerStrip } from './seller/SellerStrip';
import type { Surroundings } from './useSurroundings';

type DetailLayoutProps = {
  listing: CompleteListing;
  seller: Surroundings['seller'];
  gallery: ReactNode;
  /** Stand under the price on wide windows; on phones they float over the page instead. */
  actions: ReactNode;
  onReport?: () => void;
};

export function DetailLayout({ listing, seller, gallery, actions, onReport }: DetailLayoutProps) {
  const { translate } = useTranslate();
  const isDesktop = useIsDesktop();
  const { profiles: profile } = listing;

  const price = <ListingPriceBlock listing={listing} isDesktop={isDesktop} />;
  const facts = (
    <>
      {listing.description ? <Description text={listing.description} /> : null}
      <ListingSpecs listing={listing} />
    </>
  );
  const delivery = (
    <DeliveryCard
      offersInPerson={listing.offers_in_person}
      offersShipping={listing.offers_shipping}
      places={listing.listing_meetup_places}
      cityLabel={formatCityLabel(listing.cities)}
    />
  );
  const trust = (
    <>
      {profile && <ListingSellerCard seller={profile} {...seller} />}
      {onReport && (
        <QuietAction
          icon="flag-outline"
          label={translate('moderation.report.listing')}
          onPress={onReport}
          style={{ alignSelf: 'center', marginTop: Space.md }}
        />
      )}
    </>
  );

  if (isDesktop) {
    return (
      <View style={PageLayout.columns}>
        <View style={PageLayout.left}>
          {gallery}
          {delivery}
        </View>
        <View style={PageLayout.right}>
          {price}
          {actions}
          {facts}
          {trust}
        </View>
      </View>
    );
  }
  return (
    <View style={Layout.contentBand}>
      {profile && <SellerStrip seller={profile} city={listing.cities} {...seller} />}
      <View style={PageLayout.body}>
        {price}
        {facts}
      </View>
      {gallery}
      <View style={{ paddingHorizontal: Space.lg }}>
        {delivery}
        {trust}
      </View>
    </View>
  );
}

function Description({ text }: { text: string }) {
  const { translate } = useTranslate();
  return (
    <View style={{ gap: Space.sm, marginTop: Space.xl }}>
      <SectionHeader title={translate('listing.detail.descriptionHeading')} size={HEADING_SIZE} />
      <Text selectable rung="bodySmall" weight="plain" style={{ lineHeight: 24 }}>
        {text}
      </Text>
    </View>
  );
}
