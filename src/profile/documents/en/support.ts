import { settings } from '@/settings';

import { section, type LegalDocument } from '../legal-document';

const { supportEmail, webOrigin } = settings;

export const support: LegalDocument = {
  screenTitle: 'Help',
  title: 'Help center',
  updated: 'December 27, 2026',
  sections: [
    section(
      'Contact',
      `Write to ${supportEmail}. Tell us your username, what happened and whether you use Android, an iPhone or the website; a screenshot helps a lot. Never send us your password or your codes.`,
    ),
    section('Common problems', [
      'My code does not arrive. Check that the email or phone number is spelled right and look in your spam folder. You can ask for another after a minute, or after 30 seconds if it comes by SMS; always use the newest.',
      'I forgot my password. Tap “Forgot your password?” when logging in and we will send you a link, which is good for five minutes.',
      'I cannot publish. Check your connection and that every photo has uploaded. Up to 10 listings can be published every 10 minutes; Settings, “Account status”, shows whether you are suspended.',
      'I see no items nearby. Tap the location (on a phone, under “Nearby”) and choose your city, or let the app use your device’s.',
      'I get no notifications. Check Settings, “Notifications”, and the permission in your phone’s settings. The website sends no push notifications: there you find them under the bell.',
    ]),
    section('Buying and selling safely', [
      'Meet by day in a busy public place, and tell somebody you trust. A listing’s meetup places are public: do not use your home.',
      'Check the item before you pay and give no deposits. If you are selling, confirm the transfer with your own bank, not from a screenshot. Brivola charges nothing, holds no payments and ships nothing: whoever tells you otherwise is trying to scam you.',
      'Keep the conversation in the chat and share no codes, passwords or card details. If something feels wrong, report and block that person from their profile or from the chat.',
    ]),
    section(
      'If a deal goes wrong',
      'Talk to the other person first. Before the hand-over, either of you can use “Cancel transaction” in the chat. If it was marked as delivered and you did not get the item, do not confirm it: tap “Report problem”. A sale that is already confirmed can be reported from its review.',
      'We can remove listings and suspend accounts, but we cannot refund money, because payments do not pass through Brivola. If it was fraud, keep the conversation and your receipts, tell your bank and file a complaint with the public prosecutor (Ministerio Público). In an emergency, call 911.',
    ),
    section(
      'Your account and your data',
      `In Settings you change your email and password (if you signed up by email), verify your phone and manage your blocks; in “Privacy & data” you download your data or delete your account. The details are at ${webOrigin}/legal/privacy and ${webOrigin}/legal/delete-account.`,
    ),
  ],
};
