import { View } from 'react-native';

import { Icon } from '@/ui/controls/Icon';
import { Text } from '@/ui/controls/Text';
import { useIsLargeText } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useTheme, useTone } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

const STEPS = [1, 2, 3] as const;
const DISC = 22;

type Step = (typeof STEPS)[number];

function StepMark({ step, current }: { step: Step; current: Step }) {
  const theme = useTheme();
  const sage = useTone('success');
  const { translate } = useTranslate();
  const isCurrent = step === current;
  const isNamed = !useIsLargeText() || isCurrent;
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
      {isNamed && (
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
      <StepMark step={1} current={current} />
      <View style={line} />
      <StepMark step={2} current={current} />
      <View style={line} />
      <StepMark step={3} current={current} />
    </View>
  );
}
