import { Linking, View } from 'react-native';

import { bySortOrder } from '@/data/format';
import type { MeetupPlaceRow } from '@/data/listings/listing';
import { googleMapsUrl } from '@/data/places/places';
import { GuidanceNote } from '@/guidance/GuidanceNote';
import { Icon } from '@/ui/controls/Icon';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { SectionHeader } from '@/ui/controls/SectionHeader';
import { Text } from '@/ui/controls/Text';
import { useHover, useIsLargeText } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

import { HEADING_SIZE } from '../page-layout';

const ROW = {
  flexDirection: 'row',
  gap: Space.md,
  paddingHorizontal: Space.lg,
  paddingVertical: Space.md,
} as const;

type DeliveryCardProps = {
  offersInPerson: boolean;
  offersShipping: boolean;
  places: MeetupPlaceRow[];
  cityLabel: string | null;
};

export function DeliveryCard({
  offersInPerson,
  offersShipping,
  places,
  cityLabel,
}: DeliveryCardProps) {
  const { border: borderColor } = useTheme();
  const { translate } = useTranslate();
  const inOrder = [...places].sort(bySortOrder);

  return (
    <View style={{ gap: Space.sm, marginTop: Space.xl }}>
      <SectionHeader title={translate('listing.delivery.title')} size={HEADING_SIZE} />
      <View style={{ overflow: 'hidden', borderWidth: 1, borderColor, borderRadius: Radius.md }}>
        {offersInPerson && (
          <>
            <Method label={translate('listing.handoverMethods.in_person')} value={cityLabel} />
            {inOrder.map((place) => (
              <MeetupPlace key={place.id} place={place} />
            ))}
          </>
        )}
        {offersShipping && (
          <View style={{ borderTopWidth: offersInPerson ? 1 : 0, borderColor }}>
            <Method
              label={translate('listing.handoverMethods.shipping')}
              value={translate('listing.delivery.shippingNote')}
            />
          </View>
        )}
      </View>
      <Text rung="label" weight="plain" color="textSecondary" style={{ lineHeight: 20 }}>
        {translate('listing.detail.mapNote')}
      </Text>
      {offersInPerson && <GuidanceNote id="handoff.meetSafely" />}
    </View>
  );
}

function Method({ label, value }: { label: string; value: string | null }) {
  const isValueBelow = useIsLargeText();
  return (
    <View style={[ROW, isValueBelow && { flexDirection: 'column', gap: Space.hair }]}>
      <Text rung="bodySmall" weight="semibold" color="textSecondary" style={{ flexShrink: 0 }}>
        {label}
      </Text>
      <Text rung="bodySmallStrong" style={!isValueBelow && { flex: 1, textAlign: 'right' }}>
        {value}
      </Text>
    </View>
  );
}

function MeetupPlace({ place }: { place: MeetupPlaceRow }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { isHovered, hoverProps } = useHover();
  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="link"
      accessibilityLabel={`${translate('listing.detail.openInMaps')}: ${place.name}`}
      onPress={() => void Linking.openURL(googleMapsUrl(place)).catch(() => {})}
      style={({ pressed }) => [
        ROW,
        { alignItems: 'center', borderTopWidth: 1, borderColor: theme.border },
        (pressed || isHovered) && { backgroundColor: theme.backgroundElement },
      ]}
    >
      <Icon name="location-outline" size="sm" color={theme.tint} />
      <View style={Layout.textColumn}>
        <Text rung="bodySmall" weight="semibold">
          {place.name}
        </Text>
        {place.address ? (
          <Text rung="label" weight="plain" color="textSecondary">
            {place.address}
          </Text>
        ) : null}
      </View>
      <Icon name="open-outline" size="sm" color={theme.textSecondary} />
    </PlainPressable>
  );
}
