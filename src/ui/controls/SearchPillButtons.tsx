import type { ReactNode } from 'react';
import { View } from 'react-native';

import { useHover } from '../device';
import { useTranslate } from '../i18n';
import { useTheme } from '../theme';
import { PressedOpacity, Radius } from '../tokens';
import { LEAVE_FOCUS } from '../touches';
import { Icon } from './Icon';
import { Loader } from './Loader';
import { PlainPressable } from './PlainPressable';
import type { SearchPillProps } from './SearchPill';

type CircleState = { isHovered: boolean; isPressed: boolean };

type CircleButtonProps = {
  size: number;
  label: string;
  isBusy?: boolean;
  hitSlop?: number;
  onPress: () => void;
  fill: (state: CircleState) => string;
  dims?: boolean;
  children: (state: CircleState) => ReactNode;
};

function CircleButton({
  size,
  label,
  isBusy = false,
  hitSlop,
  onPress,
  fill,
  dims = true,
  children,
}: CircleButtonProps) {
  const { isHovered, hoverProps } = useHover();
  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={isBusy}
      hitSlop={hitSlop}
      // Not disabled while busy: the tap would fall through to the pill around it.
      onPress={(event) => {
        event.stopPropagation();
        if (!isBusy) onPress();
      }}
      style={({ pressed }) => ({
        width: size,
        height: size,
        flexShrink: 0,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: Radius.pill,
        backgroundColor: fill({ isHovered, isPressed: pressed }),
        opacity: dims && pressed ? PressedOpacity.control : 1,
      })}
    >
      {({ pressed }) => children({ isHovered, isPressed: pressed })}
    </PlainPressable>
  );
}

/** The round buttons at the end of a search pill. */
export function SearchPillButtons({
  query = '',
  placeholder,
  onSubmit,
  onClear,
  onCameraPress,
  cameraBusy = false,
  trailingSubmit = false,
}: SearchPillProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <>
      {onCameraPress && (
        <CircleButton
          size={32}
          label={translate('search.byPhoto')}
          isBusy={cameraBusy}
          hitSlop={4}
          onPress={onCameraPress}
          fill={({ isHovered }) => (isHovered ? theme.tintSoft : 'transparent')}
        >
          {() =>
            cameraBusy ? (
              <Loader size={16} color={theme.tint} />
            ) : (
              <Icon name="camera-outline" color={theme.tint} />
            )
          }
        </CircleButton>
      )}
      {onClear && (
        <View {...LEAVE_FOCUS}>
          <CircleButton
            size={28}
            label={translate('search.clear')}
            onPress={onClear}
            fill={({ isHovered }) => (isHovered ? theme.border : theme.tintSoft)}
          >
            {({ isHovered }) => (
              <Icon name="close" size="xs" color={isHovered ? theme.tint : theme.textSecondary} />
            )}
          </CircleButton>
        </View>
      )}
      {trailingSubmit && (
        <CircleButton
          size={36}
          label={placeholder}
          hitSlop={4}
          dims={false}
          onPress={() => onSubmit?.(query)}
          fill={({ isHovered, isPressed }) =>
            isHovered || isPressed ? theme.tintPressed : theme.tint
          }
        >
          {() => <Icon name="search-outline" size="sm" color={theme.onTint} />}
        </CircleButton>
      )}
    </>
  );
}
