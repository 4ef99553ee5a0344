import type { TextInputProps } from 'react-native';

const AS_TYPED = { autoCapitalize: 'none', autoCorrect: false } as const;
const EMAIL = { ...AS_TYPED, autoComplete: 'email', keyboardType: 'email-address' } as const;
const PASSWORD = { ...AS_TYPED, secureTextEntry: true } as const;

/** The keyboard and the system's autofill for each thing that is asked for. */
export const INPUT_KINDS = {
  email: EMAIL,
  // iOS offers a saved password only beside a field that it knows as the user name.
  account: { ...EMAIL, textContentType: 'username' },
  password: { ...PASSWORD, autoComplete: 'current-password' },
  newPassword: { ...PASSWORD, autoComplete: 'new-password' },
  // No maxLength: it would cut a pasted number before its prefix and blanks are taken out.
  phone: { autoComplete: 'tel', keyboardType: 'number-pad' },
  name: { autoComplete: 'name', autoCapitalize: 'words', autoCorrect: false },
} as const satisfies Record<string, TextInputProps>;
