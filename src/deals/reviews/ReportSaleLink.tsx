import { useState } from 'react';
import { View } from 'react-native';

import { DeferredReportSheet } from '@/moderation/DeferredReportSheet';
import { TextLink } from '@/ui/controls/TextLink';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

/** Lets a party of a sale tell the moderators that something went wrong with it. */
export function ReportSaleLink({ saleId }: { saleId: string }) {
  const { translate } = useTranslate();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <View style={{ alignItems: 'center', paddingVertical: Space.sm }}>
      <TextLink
        label={translate('moderation.report.sale')}
        size="sm"
        onPress={() => setIsOpen(true)}
      />
      <DeferredReportSheet
        visible={isOpen}
        targetType="sale"
        targetId={saleId}
        onClose={() => setIsOpen(false)}
      />
    </View>
  );
}
