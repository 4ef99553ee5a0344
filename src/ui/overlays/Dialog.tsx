import { View } from 'react-native';

import { Button } from '../controls/Button';
import { Icon, type IconName } from '../controls/Icon';
import { Text } from '../controls/Text';
import { useTheme } from '../theme';
import { Radius, Space } from '../tokens';
import type { DialogTone } from './dialogs';
import { Sheet, SheetTitleStyle } from './Sheet';
import { SheetScrollView } from './SheetList';

const DISC_SIZE = 48;

export type DialogAction = {
  label: string;
  variant?: 'primary' | 'secondary' | 'danger';
  loading?: boolean;
  onPress: () => void;
};

type DialogProps = {
  visible: boolean;
  title: string;
  message?: string;
  icon?: IconName;
  tone?: DialogTone;
  /** One button each, top to bottom. */
  actions: DialogAction[];
  onDismiss: () => void;
  dismissable?: boolean;
};

export function Dialog({
  visible,
  title,
  message,
  icon,
  tone = 'default',
  actions,
  onDismiss,
  dismissable = true,
}: DialogProps) {
  const theme = useTheme();
  const isDanger = tone === 'danger';

  return (
    <Sheet
      visible={visible}
      onClose={onDismiss}
      anchor="adaptive"
      hideClose
      persistent={!dismissable}
      accessibilityLabel={title}
      testID="dialog"
      backdropTestID="dialog-backdrop"
    >
      <SheetScrollView>
        <View style={{ alignItems: 'center', gap: Space.sm, paddingTop: Space.xs }}>
          {icon && (
            <View
              style={{
                width: DISC_SIZE,
                height: DISC_SIZE,
                borderRadius: Radius.pill,
                alignItems: 'center',
                justifyContent: 'center',
                marginBottom: Space.xs,
                backgroundColor: isDanger ? theme.tintSoft : theme.backgroundElement,
              }}
            >
              <Icon name={icon} size="lg" color={isDanger ? theme.danger : theme.text} />
            </View>
          )}
          <Text
            accessibilityRole="header"
            scale="chrome"
            style={[SheetTitleStyle, { textAlign: 'center' }]}
          >
            {title}
          </Text>
          {!!message && (
            <Text
              color="textSecondary"
              scale="form"
              leading={21 / 15}
              style={{ textAlign: 'center' }}
            >
              {message}
            </Text>
          )}
        </View>
      </SheetScrollView>
      <View style={{ gap: Space.sm }}>
        {actions.map(({ label, variant, loading, onPress }) => (
          <Button key={label} title={label} variant={variant} loading={loading} onPress={onPress} />
        ))}
      </View>
    </Sheet>
  );
}
