import type { Href } from 'expo-router';
import type { ReactNode } from 'react';
import { Platform, View } from 'react-native';

import { useTranslate } from '../i18n';
import { useGoBack } from '../navigation';
import { Layout, Space } from '../tokens';
import { IconButton } from './IconButton';

type HeaderButtonProps = {
  /** Replaces going back. */
  onPress?: () => void;
  /** Where to go from a screen that was opened directly. */
  fallback?: Href;
};
type PlacedButtonProps = HeaderButtonProps & { floating?: boolean };

export function BackButton({ onPress, fallback, floating }: PlacedButtonProps) {
  const { translate } = useTranslate();
  const goBack = useGoBack(fallback);
  return (
    <IconButton
      icon="chevron-back"
      accessibilityLabel={translate('common.back')}
      floating={floating}
      onPress={onPress ?? goBack}
    />
  );
}

export function CloseButton({ onPress, fallback, floating }: PlacedButtonProps) {
  const { translate } = useTranslate();
  const goBack = useGoBack(fallback);
  return (
    <IconButton
      icon="close"
      accessibilityLabel={translate('common.close')}
      floating={floating}
      onPress={onPress ?? goBack}
    />
  );
}

// The buttons' targets reach out into the header's own inset, which it lacks in the browser.
const HEADER_INSET = Platform.OS === 'web' ? 0 : Space.lg;

/** The buttons at one end of a navigation header. */
export function HeaderSlot({ children }: { children?: ReactNode }) {
  return (
    <View style={[Layout.row2, { marginHorizontal: Space.sm - HEADER_INSET }]}>{children}</View>
  );
}

export function HeaderBackButton(props: HeaderButtonProps) {
  return (
    <HeaderSlot>
      <BackButton {...props} floating={false} />
    </HeaderSlot>
  );
}

export function HeaderCloseButton(props: HeaderButtonProps) {
  return (
    <HeaderSlot>
      <CloseButton {...props} floating={false} />
    </HeaderSlot>
  );
}
