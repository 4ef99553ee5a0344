import { settings } from '@/settings';

import { section, type LegalDocument } from '../legal-document';
import { TRANSLATION_NOTE } from './translation-note';

const { supportEmail, webOrigin } = settings;

export const deleteAccount: LegalDocument = {
  screenTitle: 'Delete account',
  title: 'How to delete your Brivola account',
  updated: 'December 26, 2026',
  note: TRANSLATION_NOTE,
  sections: [
    section(
      'From the app or the website',
      [
        `Log in to the app or at ${webOrigin} and open your profile.`,
        'Go to Settings and then to “Privacy & data”.',
        'Choose “Delete account” and confirm with “Delete account for good”.',
      ],
      'Deletion is immediate and cannot be undone. If you want a copy of your data, first use “Download my data” in “Privacy & data”.',
    ),
    section(
      'What is erased',
      [
        'Your log-in and your profile: email, phone number, names, photo, cover, bio, city and interests.',
        'All your listings and drafts, sold ones too, with their photos and meetup places.',
        'Your whole conversations, for the other person too, with their photos, offers and sales.',
        'The reviews you wrote and the ones you received.',
        'Your favorites, history, saved searches, followers, blocks, notifications, appeals and preferences.',
      ],
      'The reports you made are kept with no link to you, and those that others made about you are kept without your profile. Photos that are not erased right away are removed by a daily clean-up within 3 days. Our providers’ backups, caches and technical logs expire on their own schedules, and we cannot erase what somebody else has saved or shared.',
    ),
    section(
      'Deleting only part of your data',
      'Without closing your account you can clear your history, your favorites and your saved searches, remove your display name, bio, city, interests or cover, and change your photo. You can also delete a listing: it stops being shown at once, and after 30 days we erase its photos and meetup places, except for the cover of a sale or what an open report needs.',
      `To erase something that the app does not let you remove, such as a message, a review or the text of a deleted listing, write to ${supportEmail}.`,
    ),
    section(
      'If you cannot get into your account',
      `Try “Forgot your password?” or log in with a code. If that fails, write to ${supportEmail} with your username, preferably from your account’s email address. We will check that the account is yours and answer within 20 working days.`,
    ),
  ],
};
