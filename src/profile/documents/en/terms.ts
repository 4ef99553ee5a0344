import { settings } from '@/settings';

import { section, type LegalDocument } from '../legal-document';
import { TRANSLATION_NOTE } from './translation-note';

const { operatorAddress, operatorName, supportEmail, webOrigin } = settings;

export const terms: LegalDocument = {
  screenTitle: 'Terms and Conditions',
  title: 'Terms and Conditions',
  updated: 'December 26, 2026',
  note: TRANSLATION_NOTE,
  sections: [
    section(
      '1. Who we are',
      `Brivola is a service of ${operatorName}, whose address is ${operatorAddress}. These terms govern the use of the app and of ${webOrigin}. By creating an account or using Brivola you accept them; if you do not agree with them, do not use the service.`,
    ),
    section(
      '2. What Brivola is',
      'Brivola is a place where private individuals in Mexico list second-hand items and some services, talk and come to an agreement. It is free to use. We do not own what is listed and are not a party to any sale: we take no payments, hold none of your money, ship nothing and do not inspect the items.',
    ),
    section('3. Your account', [
      'You can browse without an account. To list, chat or make offers you need one, and you must be at least 18.',
      'Use an email address or phone number that is yours, and do not pose as somebody else. Your username is public and can be changed once every 30 days.',
      'Look after your password and your log-in codes: you answer for what is done from your account. We will never ask for them by chat, email or phone.',
      'The “Phone verified” tag only says that somebody received a code at that number. It is not an identity check.',
    ]),
    section(
      '4. Your content',
      'Your photos, listings, messages and reviews remain yours. You give us a free, non-exclusive permission to store, resize and show them for the sole purpose of providing the service, including the links and images with which other people share a listing. Post only what you have the right to use and describe your items truthfully: you answer for a listing even when its text came from an artificial intelligence suggestion.',
    ),
    section(
      '5. What is not allowed',
      'On Brivola you may not post, offer or do any of the following:',
      [
        'Items that are stolen or counterfeit, or that infringe a copyright or trademark.',
        'Weapons, ammunition, explosives, drugs, controlled medicines, wildlife or anything else whose sale the law forbids or restricts.',
        'Sexual content or services, and any content that puts children or teenagers at risk.',
        'Fraud: false listings, deposits for items that do not exist, fake reviews or attempts to obtain passwords, codes or bank details.',
        'Harassment, threats, discrimination or spreading somebody else’s personal data.',
        'Spam, automated harvesting of data or attempts to get around the limits, blocks or security of the service.',
      ],
    ),
    section(
      '6. Reports and moderation',
      'You can report a listing, a person or a transaction, and block anybody. We do not check listings before they are published: reports are handled by people on our team, who may remove a listing or suspend an account for a time or indefinitely. If that happens to you, we tell you in the app and you can appeal: a suspension from “Account status”, a removed listing from the listing itself.',
    ),
    section(
      '7. Offers and sales',
      'A deal is between buyer and seller alone: you agree on the price, the payment and the hand-over, and each of you meets your own legal and tax obligations. An unanswered offer expires after 48 hours. When an offer is accepted the item is reserved, and the sale is recorded once the seller marks it delivered and the buyer confirms receipt. That record is neither a proof of payment nor a guarantee.',
    ),
    section(
      '8. Reviews',
      'After a sale, both sides have 30 days to rate each other. A review stays hidden until the other side has rated too; if they do not within the next 7 days, an automatic five-star rating is recorded in their name and both are published. Reviews are public and must tell your real experience.',
    ),
    section(
      '9. Liability',
      'We work to keep Brivola running well, but we offer it as it is, and it may have faults or interruptions. As far as the law allows, we are not liable for the quality, safety or legality of what is listed, for the conduct of other people, or for the payments, shipments and meetings that you arrange. None of this limits the rights that the law does not let you waive.',
    ),
    section(
      '10. Closing your account',
      `You can delete your account at any time in Settings, “Privacy & data”; ${webOrigin}/legal/delete-account explains what is erased. We may suspend or close it if you break these terms or if a competent authority orders it.`,
    ),
    section(
      '11. Changes to these terms',
      'We may change the service and these terms. The version in force is always the one on this page, with its date, and it does not apply to what happened before that date. If you go on using Brivola after a change, you accept it.',
    ),
    section(
      '12. Governing law and contact',
      `These terms are governed by the laws of the United Mexican States, and any dispute will be settled before its competent courts, without prejudice to your right to turn to the Federal Consumer Protection Agency (Profeco). For any question, write to ${supportEmail}.`,
    ),
  ],
};
