import { View } from 'react-native';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { IconKey, Radius } from '@/ui/tokens';

import { ViewerColors } from './viewer-colors';

type ViewerControlProps = {
  icon: IconName;
  label: string;
  onPress: () => void;
  disabled?: boolean;
  loading?: boolean;
};

export function ViewerControl({
  icon,
  label,
  onPress,
  disabled = false,
  loading = false,
}: ViewerControlProps) {
  return (
    // In a browser a disabled button lets clicks through, and one on the image closes the viewer.
    <View style={{ pointerEvents: 'auto' }}>
      <PlainPressable
        accessibilityRole="button"
        accessibilityLabel={label}
        aria-busy={loading}
        disabled={disabled}
        onPress={onPress}
        style={({ pressed }) => ({
          width: IconKey.disc,
          height: IconKey.disc,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: Radius.pill,
          backgroundColor: pressed ? ViewerColors.controlPressed : ViewerColors.control,
          opacity: disabled && !loading ? 0.35 : 1,
        })}
      >
        {loading ? (
          <Loader size={20} color={ViewerColors.ink} />
        ) : (
          <Icon name={icon} color={ViewerColors.ink} />
        )}
      </PlainPressable>
    </View>
  );
}
