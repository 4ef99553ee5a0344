import { View } from 'react-native';

import { Icon, type IconName } from '../controls/Icon';
import { PlainPressable } from '../controls/PlainPressable';
import { Text } from '../controls/Text';
import { useTranslate } from '../i18n';
import { useTheme } from '../theme';
import { Fonts, Layout, PressedOpacity, Radius, Type } from '../tokens';

const KEY_SIZE = 32;

/** The title of a sheet or dialog. */
export const SheetTitleStyle = { ...Type.title, fontFamily: Fonts.serif };

function HeaderKey({
  icon,
  label,
  onPress,
}: {
  icon: IconName;
  label: string;
  onPress: () => void;
}) {
  const theme = useTheme();
  return (
    <PlainPressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={12}
      onPress={onPress}
      style={({ pressed }) => ({
        width: KEY_SIZE,
        height: KEY_SIZE,
        borderRadius: Radius.pill,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: theme.backgroundElement,
        opacity: pressed ? PressedOpacity.control : 1,
      })}
    >
      <Icon name={icon} size="sm" color={theme.text} />
    </PlainPressable>
  );
}

type SheetHeaderProps = {
  title?: string;
  isCentered: boolean;
  onBack?: () => void;
  onClose?: () => void;
};

export function SheetHeader({ title, isCentered, onBack, onClose }: SheetHeaderProps) {
  const { translate } = useTranslate();
  if (!title && !onBack && !onClose) return null;
  const balance = isCentered && !onBack !== !onClose && <View style={{ width: KEY_SIZE }} />;
  return (
    <View style={Layout.row2}>
      {!onBack && balance}
      {onBack && (
        <HeaderKey icon="chevron-back" label={translate('common.back')} onPress={onBack} />
      )}
      <Text
        accessibilityRole="header"
        scale="chrome"
        style={[SheetTitleStyle, { flex: 1, textAlign: isCentered ? 'center' : 'left' }]}
      >
        {title}
      </Text>
      {onClose && <HeaderKey icon="close" label={translate('common.close')} onPress={onClose} />}
      {!onClose && balance}
    </View>
  );
}
