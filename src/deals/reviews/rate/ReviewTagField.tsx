import { View } from 'react-native';

import { useTaxonomyName } from '@/data/taxonomy';
import { Chip } from '@/ui/controls/Chip';
import { useTranslate } from '@/ui/i18n';
import { Layout } from '@/ui/tokens';

import type { TradeRole } from '../../handoffs/transaction-state';
import { useReviewTags } from '../data/rating';
import { FormPart } from './FormPart';

const MAX_TAGS = 5;

type ReviewTagFieldProps = {
  /** The side of the person who is rated. */
  reviewedRole: TradeRole;
  value: number[];
  onChange: (tagIds: number[]) => void;
};

export function ReviewTagField({ reviewedRole, value, onChange }: ReviewTagFieldProps) {
  const { translate } = useTranslate();
  const nameOf = useTaxonomyName();
  const tags = useReviewTags().data?.filter(({ applies_to }) =>
    [reviewedRole, 'both'].includes(applies_to),
  );
  if (!tags?.length) return null;

  function toggle(id: number) {
    if (value.includes(id)) onChange(value.filter((chosen) => chosen !== id));
    else if (value.length < MAX_TAGS) onChange([...value, id]);
  }

  return (
    <FormPart
      label={translate('reviews.tags.label')}
      hint={translate('reviews.tags.hint', { max: MAX_TAGS })}
    >
      <View style={Layout.wrap2}>
        {tags.map((tag) => (
          <Chip
            key={tag.id}
            label={nameOf(tag)}
            selected={value.includes(tag.id)}
            onPress={() => toggle(tag.id)}
          />
        ))}
      </View>
    </FormPart>
  );
}
