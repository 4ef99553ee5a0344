import type { ReactNode } from 'react';
import { View } from 'react-native';

import { formatPrice } from '@/data/format';
import { Photo } from '@/data/media/Photo';
import { Card } from '@/ui/controls/Card';
import { Icon } from '@/ui/controls/Icon';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { spoken } from '@/ui/spoken';
import { Skeleton } from '@/ui/states/Skeleton';
import { useTheme } from '@/ui/theme';
import { Control, IconSize, Layout, Radius, Shadows, Space } from '@/ui/tokens';

import { PhotoMask } from '../PhotoMask';

const PHOTO_SIZE = 88;
const ROW = {
  flexDirection: 'row',
  alignItems: 'center',
  gap: Space.md,
  padding: Space.md,
} as const;

/** Where the middle column ends, for what lies over the card. */
export const ROW_CARD_COLUMN_END = {
  right: 1 + Space.md + IconSize.sm + Space.md,
  bottom: 1 + Space.md,
} as const;

type HorizontalProductCardProps = {
  title: string;
  priceMxn?: number | null;
  originalPriceMxn?: number | null;
  /** The path of the photo in storage. */
  photoPath?: string;
  /** Says over the photo why the listing is out of reach. */
  imageOverlayLabel?: string;
  accessibilityLabel?: string;
  onPress?: () => void;
  /** Further lines under the price. */
  children?: ReactNode;
  /** A region of its own under the row. */
  footer?: ReactNode;
};

/** One listing as a line of a list. */
export function HorizontalProductCard({
  title,
  priceMxn,
  originalPriceMxn,
  photoPath,
  imageOverlayLabel,
  accessibilityLabel = title,
  onPress,
  children,
  footer,
}: HorizontalProductCardProps) {
  const theme = useTheme();
  const { language } = useTranslate();
  return (
    <Card>
      <PlainPressable
        accessibilityRole="button"
        accessibilityLabel={spoken(
          accessibilityLabel,
          priceMxn != null && formatPrice(priceMxn, language),
          imageOverlayLabel,
        )}
        onPress={onPress}
        style={({ pressed }) => [
          ROW,
          // The card clips a focus ring that lies outside.
          { outlineOffset: -2, borderRadius: Radius.md },
          !!footer && { borderBottomLeftRadius: 0, borderBottomRightRadius: 0 },
          pressed && { backgroundColor: theme.backgroundSelected },
        ]}
      >
        <RowPhoto path={photoPath} overlayLabel={imageOverlayLabel} />
        <View style={[Layout.textColumnLoose, { alignSelf: 'stretch', justifyContent: 'center' }]}>
          <Text rung="bodySmall" weight="semibold" numberOfLines={2} ellipsizeMode="tail">
            {title}
          </Text>
          {priceMxn != null && (
            <PriceLine priceMxn={priceMxn} originalPriceMxn={originalPriceMxn} />
          )}
          {children}
        </View>
        <Icon name="chevron-forward" size="sm" color={theme.textSecondary} />
      </PlainPressable>
      {footer && <View style={{ borderTopWidth: 1, borderColor: theme.border }}>{footer}</View>}
    </Card>
  );
}

function RowPhoto({ path, overlayLabel }: { path?: string; overlayLabel?: string }) {
  const theme = useTheme();
  return (
    <View
      style={{
        width: PHOTO_SIZE,
        height: PHOTO_SIZE,
        borderRadius: Radius.sm,
        overflow: 'hidden',
        backgroundColor: theme.photoWell,
      }}
    >
      {path ? (
        <Photo
          path={path}
          draggable={false}
          displayWidth={PHOTO_SIZE}
          style={{ width: '100%', height: '100%', opacity: overlayLabel ? 0.55 : 1 }}
        />
      ) : (
        <View style={Layout.fillCentered}>
          <Icon name="image-outline" size="lg" color={theme.borderHover} />
        </View>
      )}
      {overlayLabel && <PhotoMask label={overlayLabel} />}
    </View>
  );
}

type PriceLineProps = { priceMxn: number; originalPriceMxn?: number | null };

function PriceLine({ priceMxn, originalPriceMxn }: PriceLineProps) {
  const { language } = useTranslate();
  return (
    <View style={{ flexDirection: 'row', alignItems: 'baseline', gap: Space.sm }}>
      <Text rung="bodyLarge" color="price" style={{ flexShrink: 0 }}>
        {formatPrice(priceMxn, language)}
      </Text>
      {originalPriceMxn != null && originalPriceMxn > priceMxn && (
        <Text
          rung="caption"
          weight="plain"
          color="textSecondary"
          numberOfLines={1}
          style={{ flexShrink: 1, textDecorationLine: 'line-through' }}
        >
          {formatPrice(originalPriceMxn, language)}
        </Text>
      )}
    </View>
  );
}

export function HorizontalProductCardSkeleton({ withFooter = false }: { withFooter?: boolean }) {
  const theme = useTheme();
  return (
    <Card style={Shadows.none}>
      <View style={ROW}>
        <Skeleton width={PHOTO_SIZE} height={PHOTO_SIZE} radius={Radius.sm} />
        <View style={{ flex: 1, gap: Space.sm }}>
          <Skeleton width="75%" height={12} radius="pill" />
          <Skeleton width={80} height={14} radius="pill" />
          <Skeleton width="55%" height={10} radius="pill" />
        </View>
      </View>
      {withFooter && (
        <View
          style={{
            flexDirection: 'row',
            alignItems: 'center',
            justifyContent: 'space-evenly',
            minHeight: Control.md,
            borderTopWidth: 1,
            borderColor: theme.border,
          }}
        >
          <Skeleton width={84} height={13} radius="pill" />
          <Skeleton width={84} height={13} radius="pill" />
        </View>
      )}
    </Card>
  );
}
