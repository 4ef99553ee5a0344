import { useRouter } from 'expo-router';
import { View, type ViewStyle } from 'react-native';

import type { CompleteListing } from '@/data/listings/listing';
import { useTaxonomyName } from '@/data/taxonomy';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

/** The category, which leads to more of its kind, and the brand. */
export function ListingSpecs({ listing }: { listing: CompleteListing }) {
  const theme = useTheme();
  const router = useRouter();
  const { translate } = useTranslate();
  const nameOf = useTaxonomyName();
  const { category_id, subcategory_id, item_type_id } = listing;
  const levels = [listing.categories, listing.subcategories, listing.item_types];
  const path = levels.flatMap((level) => (level ? nameOf(level) : [])).join(' › ');
  const brand = listing.brands?.name_es ?? listing.brand_other;

  const chip: ViewStyle = {
    flexDirection: 'row',
    alignItems: 'baseline',
    gap: Space.sm,
    maxWidth: '100%',
    paddingHorizontal: Space.md,
    paddingVertical: Space.sm,
    borderRadius: Radius.pill,
    backgroundColor: theme.backgroundElement,
  };

  function browse() {
    const params = {
      categoryId: String(category_id),
      ...(subcategory_id !== null && { subcategoryId: String(subcategory_id) }),
      ...(item_type_id !== null && { itemTypeId: String(item_type_id) }),
    };
    router.push({ pathname: '/search/results', params });
  }

  return (
    <View style={[Layout.wrap2, { marginTop: Space.lg }]}>
      {path ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={translate('listing.detail.browseCategory', { name: path })}
          hitSlop={Space.xs}
          onPress={browse}
          style={chip}
        >
          <Spec label={translate('listing.category')} value={path} />
          <Icon
            name="chevron-forward"
            size="xs"
            color={theme.textSecondary}
            style={{ alignSelf: 'center' }}
          />
        </Pressable>
      ) : null}
      {brand ? (
        <View style={chip}>
          <Spec label={translate('listing.brand')} value={brand} />
        </View>
      ) : null}
    </View>
  );
}

function Spec({ label, value }: { label: string; value: string }) {
  return (
    <>
      <Text rung="caption" color="textSecondary" style={{ flexShrink: 0 }}>
        {label}
      </Text>
      <Text rung="labelStrong" style={{ flexShrink: 1 }}>
        {value}
      </Text>
    </>
  );
}
