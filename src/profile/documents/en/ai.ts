import { settings } from '@/settings';

import { named, section, type LegalDocument } from '../legal-document';
import { TRANSLATION_NOTE } from './translation-note';

const { aiProviderName, supportEmail, webOrigin } = settings;

export const ai: LegalDocument = {
  screenTitle: 'AI Notice',
  title: 'Artificial Intelligence Notice',
  updated: 'December 26, 2026',
  note: TRANSLATION_NOTE,
  sections: [
    section(
      'Where we use it',
      'Brivola uses an artificial intelligence (AI) model that interprets photos, and only for this:',
      [
        'To suggest your listing’s category from its cover photo.',
        'To draft the title and the description, in Spanish.',
        'To recognize the item’s brand when the cover shows it.',
        'To turn the photo you search with into words and a category, in order to find similar items.',
      ],
    ),
    section(
      'What is processed',
      'When you set a new cover in a listing’s form, the app automatically sends a reduced copy of that photo; when you search by photo, it sends a copy of the one you choose. The copy is at most 640 pixels wide and carries no metadata.',
      `Our server passes it to our AI provider${named(aiProviderName)}, who may be outside Mexico, together with our instructions and the list of categories. We do not send your name, your account, your location, your chats or your other photos. It does receive everything that can be seen in the image.`,
      'We neither keep that copy nor train models with it; the provider handles it under its terms of service. Of a search by photo we keep the recognized words and category for 7 days, and of each use, for 2 days, a counter to apply the hourly limits.',
    ),
    section(
      'Suggestions are drafts',
      'Nothing is published until you publish it. You can use a suggestion, correct it, ask for another or dismiss it, and change the category whenever you like.',
      'The listing is yours and you answer for what it says. Check that the brand, the model and the details are true, and add the flaws that the photo does not show.',
    ),
    section(
      'Its limits',
      'AI makes mistakes: it can take one object for another, invent details or recognize nothing. It does not know whether an item is genuine, whether it works or what it is worth, and at times it is not available.',
      'AI makes no decisions about you. Reports, suspensions and appeals are decided by people, and the order of your home feed comes from rules on distance, date, interests and activity that are worked out in our own database.',
    ),
    section(
      'Your options',
      'You can always write your listing by hand and search by text. The analysis of the cover has no switch: if you do not want a photo processed, do not make it the cover or search with it. Keep faces, documents, license plates and addresses out of those photos.',
      `If you find a suggestion offensive or have questions, write to ${supportEmail}. Your rights over your data are in the Privacy Notice, at ${webOrigin}/legal/privacy.`,
    ),
  ],
};
