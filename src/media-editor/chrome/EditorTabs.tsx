import { View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';

import { solid } from '@/ui/solid';
import { Control, Motion, Radius, Space } from '@/ui/tokens';

import { EditorColors } from '../editor-theme';
import { EditorPressable } from './EditorPressable';
import { EditorText } from './EditorText';

type EditorTabsProps<Tab extends string> = {
  tabs: readonly Tab[];
  value: Tab;
  label: (tab: Tab) => string;
  onChange: (tab: Tab) => void;
  compact?: boolean;
  testID?: string;
};

export function EditorTabs<Tab extends string>({
  tabs,
  value,
  label,
  onChange,
  compact = false,
  testID,
}: EditorTabsProps<Tab>) {
  return (
    <View
      accessibilityRole="tablist"
      testID={testID}
      style={{ flexDirection: 'row', gap: Space.xl, height: compact ? 32 : Control.md }}
    >
      {tabs.map((tab) => (
        <EditorPressable
          key={tab}
          accessibilityRole="tab"
          label={label(tab)}
          selected={tab === value}
          onPress={() => onChange(tab)}
          testID={testID && `${testID}-${tab}`}
          style={{ height: '100%', justifyContent: 'center' }}
        >
          <EditorText weight="semibold" color={tab === value ? 'text' : 'textMuted'}>
            {label(tab)}
          </EditorText>
          {tab === value && (
            <Animated.View
              entering={FadeIn.duration(Motion.quick)}
              style={{
                position: 'absolute',
                left: '20%',
                right: '20%',
                bottom: Space.xs,
                height: 2,
                borderRadius: Radius.pill,
                ...solid(EditorColors.accent),
              }}
            />
          )}
        </EditorPressable>
      ))}
    </View>
  );
}
