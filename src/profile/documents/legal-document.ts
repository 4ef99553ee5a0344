type LegalDocumentBlock = { text: string } | { bullets: string[] };

type LegalDocumentSection = { heading: string; blocks: LegalDocumentBlock[] };

export type LegalDocument = {
  /** The header's title. */
  screenTitle: string;
  title: string;
  /** The date of the last revision, in the document's own language. */
  updated: string;
  note?: string;
  sections: LegalDocumentSection[];
};

/** A section from its paragraphs (texts) and bullet lists (lists of texts). */
export const section = (heading: string, ...blocks: (string | string[])[]) => ({
  heading,
  blocks: blocks.map((block) => (Array.isArray(block) ? { bullets: block } : { text: block })),
});

/** A provider's name in brackets, where the operator has given one. */
export const named = (provider: string) => (provider ? ` (${provider})` : '');
