import { formatPrice } from '@/data/format';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { rung } from '@/ui/tokens';

/** English writes "MX$", which the currency after the digits would say a second time. */
const PESO_SIGN = /^(?:MX)?\$/;

const NO_SPACING = { letterSpacing: 0 };

type PriceTextProps = {
  priceMxn: number;
  originalPriceMxn: number | null;
  weight: 'plain' | 'heavy';
};

/** One text of several runs, so that it wraps like a sentence. */
export function PriceText({ priceMxn, originalPriceMxn, weight }: PriceTextProps) {
  const { language } = useTranslate();
  const price = formatPrice(priceMxn, language);
  const isReduced = originalPriceMxn !== null && originalPriceMxn > priceMxn;

  return (
    <Text color="price" style={[rung('hero', weight), { flexShrink: 1, letterSpacing: -0.5 }]}>
      {PESO_SIGN.test(price) && (
        <Text rung="title" color="price">
          $
        </Text>
      )}
      {price.replace(PESO_SIGN, '')}
      <Text rung="bodySmallStrong" color="textSecondary" style={NO_SPACING}>
        {priceMxn > 0 && ' MXN'}
        {isReduced && '  '}
      </Text>
      {isReduced && (
        <Text
          rung="bodyLarge"
          weight="semibold"
          color="textSecondary"
          style={[NO_SPACING, { textDecorationLine: 'line-through' }]}
        >
          {formatPrice(originalPriceMxn, language)}
        </Text>
      )}
    </Text>
  );
}
