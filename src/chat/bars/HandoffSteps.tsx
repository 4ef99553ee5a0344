import { useWindowDimensions, View } from 'react-native';

import { Icon } from '@/ui/controls/Icon';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme, useTone } from '@/ui/theme';
import { Layout, MaxFontScale, Radius, Space } from '@/ui/tokens';

const STEPS = [1, 2, 3] as const;
const DISC = 22;
/** What the names of all steps need at the usual text size, and what the rest of the row does. */
const NAMES_WIDTH = 155;
const MARKS_WIDTH = 165;

type Step = (typeof STEPS)[number];
type StepMarkProps = { step: Step; current: Step; hasRoom: boolean };

function StepMark({ step, current, hasRoom }: StepMarkProps) {
  const theme = useTheme();
  const sage = useTone('success');
  const { translate } = useTranslate();
  const isCurrent = step === current;
  return (
    <View style={[Layout.row1, { gap: 6, flexShrink: 1 }]}>
      <View
        style={{
          minWidth: DISC,
          minHeight: DISC,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: Radius.pill,
          borderWidth: 1,
          borderColor: isCurrent ? theme.sage : theme.border,
          backgroundColor: step > current ? theme.backgroundElement : sage.soft,
        }}
      >
        {step < current ? (
          <Icon name="checkmark" size="xs" color={sage.onSoft} />
        ) : (
          <Text
            rung="micro"
            scale="chrome"
            style={{ color: isCurrent ? sage.onSoft : theme.textSecondary }}
          >
            {step}
          </Text>
        )}
      </View>
      {(hasRoom || isCurrent) && (
        <Text
          rung="caption"
          scale="chrome"
          color={isCurrent ? 'text' : 'textSecondary'}
          numberOfLines={1}
          style={{ flexShrink: 1 }}
        >
          {translate(`handoff.steps.${step}`)}
        </Text>
      )}
    </View>
  );
}

export function HandoffSteps({ current }: { current: Step }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { width, fontScale } = useWindowDimensions();
  const scale = Math.min(fontScale, MaxFontScale.chrome);
  const marks = { current, hasRoom: width >= MARKS_WIDTH + NAMES_WIDTH * scale };
  const line = { flex: 1, minWidth: Space.sm, height: 1, backgroundColor: theme.border };
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={translate(`handoff.steps.${current}`)}
      aria-valuemin={1}
      aria-valuemax={STEPS.length}
      aria-valuenow={current}
      style={Layout.row2}
    >
      <StepMark step={1} {...marks} />
      <View style={line} />
      <StepMark step={2} {...marks} />
      <View style={line} />
      <StepMark step={3} {...marks} />
    </View>
  );
}
