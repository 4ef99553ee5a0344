import type { ViewStyle } from 'react-native';

import { Space } from '@/ui/tokens';

export const FORM_WIDTH = 720;

export const FORM_COLUMN: ViewStyle = {
  width: '100%',
  maxWidth: FORM_WIDTH,
  alignSelf: 'center',
  padding: Space.lg,
  gap: Space.lg,
};
