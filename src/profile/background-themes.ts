export const PROFILE_BACKGROUND_THEMES = ['default', 'garden', 'cobalt', 'night'] as const;

export type ProfileBackgroundTheme = (typeof PROFILE_BACKGROUND_THEMES)[number];

const isProfileBackgroundTheme = (value: unknown): value is ProfileBackgroundTheme =>
  PROFILE_BACKGROUND_THEMES.some((theme) => theme === value);

export const normalizeProfileBackgroundTheme = (value: unknown): ProfileBackgroundTheme =>
  isProfileBackgroundTheme(value) ? value : 'default';
