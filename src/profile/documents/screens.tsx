import { Stack } from 'expo-router';

import { useTranslate } from '@/ui/i18n';

import { documentFor, type DocumentKey } from './catalogues';
import { LegalDocumentView } from './LegalDocumentView';

function DocumentPage({ documentKey }: { documentKey: DocumentKey }) {
  const document = documentFor(documentKey, useTranslate().language);
  return (
    <>
      <Stack.Screen options={{ title: document.screenTitle }} />
      <LegalDocumentView document={document} />
    </>
  );
}

export const TermsScreen = () => <DocumentPage documentKey="terms" />;
export const PrivacyScreen = () => <DocumentPage documentKey="privacy" />;
export const AiScreen = () => <DocumentPage documentKey="ai" />;
export const DeleteAccountScreen = () => <DocumentPage documentKey="deleteAccount" />;
export const SupportScreen = () => <DocumentPage documentKey="support" />;
