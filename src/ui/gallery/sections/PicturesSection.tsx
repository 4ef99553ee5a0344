import { View } from 'react-native';

import { BrandWordmark } from '../../controls/BrandWordmark';
import { ConversationIllustration } from '../../states/illustrations/ConversationIllustration';
import { FavoritesIllustration } from '../../states/illustrations/FavoritesIllustration';
import { MarketplaceIllustration } from '../../states/illustrations/MarketplaceIllustration';
import { NoResultsIllustration } from '../../states/illustrations/NoResultsIllustration';
import { Space } from '../../tokens';
import { Specimen } from '../Specimen';

export function PicturesSection() {
  return (
    <View style={{ gap: Space.xl }}>
      <Specimen title="BrandWordmark">
        <BrandWordmark />
        <BrandWordmark size={25} />
        <BrandWordmark size={20} />
      </Specimen>
      <Specimen title="Illustrations">
        <ConversationIllustration />
        <FavoritesIllustration />
        <MarketplaceIllustration />
        <NoResultsIllustration />
      </Specimen>
    </View>
  );
}
