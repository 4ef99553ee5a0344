import { useRouter, type Href } from 'expo-router';
import type { ReactNode } from 'react';
import { View } from 'react-native';

import { formatPrice } from '@/data/format';
import { Photo } from '@/data/media/Photo';
import { Badge } from '@/ui/controls/Badge';
import { Button } from '@/ui/controls/Button';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { Layout, Radius } from '@/ui/tokens';

import { Heading, Paragraph } from '../CardParts';

const COVER_SIZE = 72;

export const Badges = ({ children }: { children: ReactNode }) => (
  <View style={[Layout.wrap1, { alignSelf: 'stretch', alignItems: 'center' }]}>{children}</View>
);

type TagProps = {
  text: TextKey;
  tone?: 'brand' | 'neutral' | 'success' | 'warning' | 'danger';
  emphasis?: 'solid' | 'soft';
};

export function Tag({ text, tone, emphasis = 'soft' }: TagProps) {
  const { translate } = useTranslate();
  return (
    <Badge label={translate(text)} tone={tone} emphasis={emphasis} style={{ alignSelf: 'auto' }} />
  );
}

export function ViewButton({ text, href }: { text: TextKey; href: Href }) {
  const router = useRouter();
  const { translate } = useTranslate();
  return (
    <Button
      size="sm"
      variant="secondary"
      title={translate(text)}
      onPress={() => router.push(href)}
    />
  );
}

export function TargetMissing() {
  const { translate } = useTranslate();
  return <Paragraph color="textSecondary">{translate('moderation.admin.targetMissing')}</Paragraph>;
}

type ItemSummaryProps = {
  title: string | null;
  priceMxn: number | null;
  coverPhotoPath: string | null;
  children?: ReactNode;
};

/** What was for sale: its cover beside its title, its price and further lines. */
export function ItemSummary({ title, priceMxn, coverPhotoPath, children }: ItemSummaryProps) {
  const { language } = useTranslate();
  return (
    <View style={[Layout.row2, { alignSelf: 'stretch', alignItems: 'flex-start' }]}>
      {!!coverPhotoPath && (
        <Photo
          path={coverPhotoPath}
          displayWidth={COVER_SIZE}
          style={{ width: COVER_SIZE, height: COVER_SIZE, borderRadius: Radius.md }}
        />
      )}
      <View style={[Layout.textColumnLoose, { alignItems: 'flex-start' }]}>
        <Heading>{title}</Heading>
        {priceMxn !== null && <Paragraph>{formatPrice(priceMxn, language)}</Paragraph>}
        {children}
      </View>
    </View>
  );
}
