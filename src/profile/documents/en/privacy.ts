import { settings } from '@/settings';

import { named, section, type LegalDocument } from '../legal-document';
import { TRANSLATION_NOTE } from './translation-note';

const {
  aiProviderName,
  mailProviderName,
  operatorAddress,
  operatorName,
  supportEmail,
  webHostName,
  webOrigin,
} = settings;

export const privacy: LegalDocument = {
  screenTitle: 'Privacy Notice',
  title: 'Privacy Notice',
  updated: 'December 27, 2026',
  note: TRANSLATION_NOTE,
  sections: [
    section(
      '1. Who is responsible for your data',
      `${operatorName}, whose address is ${operatorAddress}, is responsible for the processing of your personal data in the Brivola app and on ${webOrigin}, under Mexico’s Federal Law on the Protection of Personal Data Held by Private Parties. For anything about your data, write to ${supportEmail}.`,
    ),
    section('2. What data we process', [
      'Account and profile: your email or phone number; your password, stored only as an irreversible hash; what Google or Apple give us if you log in with them (name, email, identifier and, where there is one, the link to your picture); and your username, display name, photo, cover, bio, city, interests, language and preferences. We ask for no bank details, identity documents or sensitive data.',
      'What you post and do: listings and drafts with their photos and meetup places, chat messages and photos, offers, sales, reviews, favorites, whom you follow or block, saved searches, notifications, reports, suspensions and appeals; also which listings you were shown, opened or dismissed, how long you take to reply and when you were last online.',
      'Location: the city you choose or, with your permission, your device’s position, which is sent with your requests to show you what is nearby. We do not track you in the background. Your account only stores coordinates when you put them in a meetup place, a saved search or a message.',
      'Technical data: the IP address and the kind of device or browser of your sessions, the identifier for push notifications, usage counters and crash reports without your name or account. On your device we keep your session, your preferences, your chosen location, your recent searches and listings, a copy of your home feed and, while you use the camera, the listing you are writing. We use no advertising cookies or trackers.',
    ]),
    section(
      '3. What we use it for',
      'We use your data for these purposes, which are necessary to provide the service:',
      [
        'To create your account, confirm your email or phone number and keep you logged in.',
        'To show your profile and your listings, and to find what you are looking for near you.',
        'To run your chats, offers, hand-overs and reviews, and to show the reputation that comes of them.',
        'To tell you about messages, offers and other events of your account.',
        'To suggest a listing’s category and text and to search by photo, as the Artificial Intelligence Notice explains.',
        'To prevent fraud and abuse, and to handle reports, appeals and requests from authorities.',
        'To give you support and to find and fix faults.',
      ],
      'As a secondary purpose, we use your interests and your activity to order your home feed and to tell you of news that you might like. You can turn those push notifications off in Settings, remove your interests, clear your history or object by writing to us; you will not lose the service for it.',
      'Anybody, even without an account, can see your profile, when you joined, your published and sold listings with the exact location of their meetup places, the reviews you write and receive, your reply time and whether you verified your phone. People with an account also see when you were last online, unless there is a block, and your follower lists, unless you make them private. Your email and phone number are not shown to other people.',
    ),
    section(
      '4. Who we share it with',
      'We do not sell your data or give it to advertisers. We rely on these providers, who may process it outside Mexico and receive only what their task needs:',
      [
        `Supabase hosts the database, the log-in and the photos. Our web hosting service${named(webHostName)} delivers the site and the images, and sees your IP address to do so.`,
        `Twilio receives your phone number and our email service${named(mailProviderName)} your address, to send you log-in codes and links. Cloudflare Turnstile receives your IP address and signals from your device to check that you are not a robot.`,
        'Google and Apple learn that you use Brivola if you log in with them. Google Places receives, through our server and without your account, the text and the coordinates with which you look for a place.',
        'Expo, together with Google or Apple depending on your phone, delivers push notifications: it receives the device’s identifier and the content of the notification, which may include the name of whoever writes to you and their message.',
        `Our artificial intelligence provider${named(aiProviderName)} receives a reduced copy of your listing’s cover photo or of the photo you search with, without any account data.`,
        'Sentry receives crash reports and performance samples: the error, the screen, the device model and the app’s version, without your name, email or phone number.',
      ],
      'Our moderators see reports, who made them and what was reported; we do not tell the reported person who it was. Beyond the above, we only transfer data when the law or a competent authority requires it. If you share a listing or open a map in another app, that app’s privacy notice applies.',
    ),
    section(
      '5. Your rights',
      'You have the right to access, rectify and cancel your data and to object to its use (ARCO rights), and to withdraw your consent or limit its use. In the app you can edit your profile and, in Settings, “Privacy & data”, download your data up to 3 times a day, hide your lists or delete your account. Location, camera, photo and notification permissions are withdrawn in your device’s settings.',
      `For any other request, write to ${supportEmail} with your name, your username, what you are asking for and something that shows the account is yours. We answer within 20 working days and, where the request is granted, carry it out within the next 15. If you are not satisfied, you can turn to the Ministry of Anti-Corruption and Good Governance (Secretaría Anticorrupción y Buen Gobierno).`,
    ),
    section(
      '6. How long we keep it',
      'We keep your profile and your content for as long as you have an account. A listing that you delete is no longer shown and after 30 days loses its photos and meetup places, except for the cover of a sale or what an open report needs; if it was ever published, its text remains while you have an account. Your history keeps the last 500 listings and, even if you clear it, we remember which ones you opened so as to count each view only once, and which ones you marked “Not interested” so as not to show them again. A daily clean-up erases which listings you were shown after 7 days, your visits as recommendation signals after 180, the words of a search by photo after 7, and usage counters and photos that are used nowhere after 2. When you delete your account we erase your data at once, except for reports, which are kept with no link to whoever made them, and our providers’ backups and technical logs, which expire on their own schedules.',
    ),
    section(
      '7. How we protect it',
      'Your data travels encrypted, and the database checks on every request who may see what. In the app, a chat and its photos are seen only by its two participants, but they are not end-to-end encrypted: they are stored on our servers. Photos of listings, profiles and reviews can be opened by anybody who has their link; before uploading them we strip their metadata, such as where they were taken. If a breach significantly affects your rights, we will tell you.',
    ),
    section(
      '8. Minors',
      `Brivola is for people aged 18 or over, and we do not knowingly collect data from minors. If you know of a minor’s account, write to ${supportEmail} and we will delete it.`,
    ),
    section(
      '9. Changes to this notice',
      `We will publish any change, with its date, in the app and at ${webOrigin}/legal/privacy. If we want to use your data for a new purpose that needs your consent, we will ask for it first.`,
    ),
  ],
};
