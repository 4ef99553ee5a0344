import { View } from 'react-native';

import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

import { useFormReading } from './form-context';
import {
  LISTING_SECTIONS,
  outstandingSections,
  sectionCompleteness,
  sectionLabelKey,
  type ListingSection,
} from './sections';

type ListingProgressRailProps = {
  photosComplete: boolean;
  submitAttempted: boolean;
  onJump: (section: ListingSection) => void;
};

type SegmentProps = ListingProgressRailProps & { section: ListingSection };

function Segment({ section, photosComplete, submitAttempted, onJump }: SegmentProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const color = useFormReading((form) => {
    const completeness = sectionCompleteness(form.values(), photosComplete);
    const outstanding = outstandingSections(form.fieldsInError(), completeness);
    if (submitAttempted && outstanding.includes(section)) return 'danger';
    return completeness[section] ? 'sage' : 'backgroundElement';
  });
  const name = translate(sectionLabelKey(section));

  return (
    <Pressable
      feedback="fade"
      accessibilityRole="button"
      accessibilityLabel={name}
      accessibilityHint={translate('listing.progress.jumpHint', { name })}
      hitSlop={{ top: 3, bottom: 3 }}
      onPress={() => onJump(section)}
      style={{ flex: 1, minHeight: 24, justifyContent: 'center' }}
    >
      <View style={{ height: 6, borderRadius: Radius.pill, backgroundColor: theme[color] }} />
    </Pressable>
  );
}

/** How far the listing is, section by section; a tap on one leads to it. */
export function ListingProgressRail(props: ListingProgressRailProps) {
  const { translate } = useTranslate();
  const { photosComplete } = props;
  const total = LISTING_SECTIONS.length;
  const complete = useFormReading(
    (form) =>
      Object.values(sectionCompleteness(form.values(), photosComplete)).filter(Boolean).length,
  );
  const title = translate('listing.progress.title');

  return (
    <View style={[Layout.row2, { gap: Space.md }]}>
      <Text rung="captionStrong" scale="chrome">
        {title}
      </Text>
      <View style={[Layout.row1, { flex: 1 }]}>
        {LISTING_SECTIONS.map((section) => (
          <Segment key={section} section={section} {...props} />
        ))}
      </View>
      {/* The role would hide the segments from a screen reader if it lay around them. */}
      <Text
        role="progressbar"
        aria-label={title}
        aria-valuemin={0}
        aria-valuemax={total}
        aria-valuenow={complete}
        rung="caption"
        color="textSecondary"
        scale="chrome"
        style={{ fontVariant: ['tabular-nums'] }}
      >
        {translate('listing.progress.count', { complete, total })}
      </Text>
    </View>
  );
}
