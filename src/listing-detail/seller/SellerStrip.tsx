import { View } from 'react-native';

import { profileName } from '@/data/format';
import type { ListingDetail, SellerProfile } from '@/data/listings/listing';
import { formatCityLabel, formatCityLabelCompact } from '@/data/location/city-names';
import { isPresenceOnline } from '@/data/presence';
import { PresenceStatusText } from '@/data/presence/PresenceStatusText';
import { ClampedText } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { MaxFontScale, rung, Type } from '@/ui/tokens';

import { PageLayout, STRIP_TEXT_HEIGHT } from '../page-layout';
import type { Surroundings } from '../useSurroundings';
import { SellerLink } from './SellerLink';
import { memberSince, trustSummary } from './trust';

const ONE_LINE = { lines: 1, maxFontSizeMultiplier: MaxFontScale.chrome };
const FIRST_LINE = { lineHeight: 20 };
const SECOND_LINE = { lineHeight: 16 };

type SellerStripProps = Surroundings['seller'] & {
  seller: SellerProfile;
  city: ListingDetail['cities'];
};

/** Who sells and where, at the top of the phone's page. The second line fills in later, moving nothing. */
export function SellerStrip({ seller, city, presence, now, reviewStats }: SellerStripProps) {
  const theme = useTheme();
  const { language } = useTranslate();
  const summary =
    trustSummary(seller, reviewStats, language) || (reviewStats && memberSince(seller, language));
  const cityLabel = formatCityLabel(city);
  const aside = {
    ...rung('label', 'medium'),
    color: theme.textPlaceholder,
    textAlign: 'right',
  } as const;

  return (
    <SellerLink
      seller={seller}
      reviewStats={reviewStats}
      isOnline={isPresenceOnline(presence, now)}
      avatarSize={32}
      feedback="fade"
      style={[PageLayout.strip, { borderColor: theme.border }]}
    >
      <View style={{ flexShrink: 0, maxWidth: '52%', minHeight: STRIP_TEXT_HEIGHT }}>
        <ClampedText
          {...ONE_LINE}
          fullText={profileName(seller)}
          style={[Type.bodyLarge, FIRST_LINE, { color: theme.text }]}
        />
        {summary ? (
          <ClampedText
            {...ONE_LINE}
            fullText={summary}
            style={[Type.caption, SECOND_LINE, { color: theme.textSecondary }]}
          />
        ) : null}
      </View>
      <View style={{ flex: 1, minWidth: 0, minHeight: STRIP_TEXT_HEIGHT }}>
        {cityLabel ? (
          <ClampedText {...ONE_LINE} fullText={cityLabel} style={[aside, FIRST_LINE]}>
            {formatCityLabelCompact(city)}
          </ClampedText>
        ) : null}
        <PresenceStatusText
          presence={presence}
          now={now}
          clampLines={1}
          maxFontSizeMultiplier={MaxFontScale.chrome}
          style={[aside, SECOND_LINE]}
        />
      </View>
    </SellerLink>
  );
}
