import { FormContentWidth } from '@/ui/tokens';

export const COLUMN = { width: '100%', maxWidth: FormContentWidth, alignSelf: 'center' } as const;
