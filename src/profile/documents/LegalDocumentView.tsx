import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';

import { Text, type TextProps } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Space } from '@/ui/tokens';

import type { LegalDocument } from './legal-document';

const LegalText = (props: TextProps) => <Text selectable leading={23 / 15} {...props} />;

function LegalBullets({ items }: { items: string[] }) {
  return (
    <View role="list" style={{ gap: Space.xs }}>
      {items.map((item) => (
        <View key={item} role="listitem" style={{ flexDirection: 'row', gap: Space.sm }}>
          <LegalText aria-hidden selectable={false} color="textSecondary">
            •
          </LegalText>
          <LegalText style={{ flex: 1, minWidth: 0 }}>{item}</LegalText>
        </View>
      ))}
    </View>
  );
}

function LegalSection({ heading, children }: { heading: string; children: ReactNode }) {
  return (
    <View style={{ gap: Space.xs }}>
      <Text role="heading" aria-level={2} rung="headline" serif style={{ marginTop: Space.sm }}>
        {heading}
      </Text>
      {children}
    </View>
  );
}

type LegalPageProps = Pick<LegalDocument, 'title' | 'updated' | 'note'> & { children: ReactNode };

function LegalPage({ title, updated, note, children }: LegalPageProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <ScrollView
      // It holds no control, so keys could not scroll it otherwise.
      tabIndex={0}
      contentContainerStyle={[Layout.formPage, { gap: Space.xl, paddingBottom: Space.max }]}
    >
      <Text role="heading" rung="display" serif>
        {title}
      </Text>
      <Text rung="label" weight="plain" color="textSecondary" style={{ marginTop: -Space.lg }}>
        {translate('legal.updated', { date: updated })}
      </Text>
      {!!note && (
        <View style={{ paddingLeft: Space.sm, borderLeftWidth: 2, borderColor: theme.border }}>
          <Text
            rung="label"
            weight="plain"
            color="textSecondary"
            leading={20 / 13}
            style={{ fontStyle: 'italic' }}
          >
            {note}
          </Text>
        </View>
      )}
      {children}
    </ScrollView>
  );
}

export function LegalDocumentView({ document }: { document: LegalDocument }) {
  return (
    <LegalPage title={document.title} updated={document.updated} note={document.note}>
      {document.sections.map(({ heading, blocks }) => (
        <LegalSection key={heading} heading={heading}>
          {blocks.map((block, index) =>
            'bullets' in block ? (
              <LegalBullets key={index} items={block.bullets} />
            ) : (
              <LegalText key={index}>{block.text}</LegalText>
            ),
          )}
        </LegalSection>
      ))}
    </LegalPage>
  );
}
