export { PrivacySettingsScreen as default } from '@/profile/settings/PrivacySettingsScreen';
