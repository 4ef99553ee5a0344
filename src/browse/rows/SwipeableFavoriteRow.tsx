import { useRef, useState } from 'react';
import Swipeable, { type SwipeableMethods } from 'react-native-gesture-handler/ReanimatedSwipeable';
import Animated, { FadeOut } from 'react-native-reanimated';

import { useTranslate } from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';
import { Motion } from '@/ui/tokens';

import { useToggleFavorite } from '../favorites/favorites';
import type { ListingListRow } from '../listing-list-row';
import { ListingRowCard } from './ListingRowCard';
import { RemoveFavoriteAction } from './RemoveFavoriteAction';

type RowNotice = (listingId: string, close: () => void) => void;

type SwipeableFavoriteRowProps = {
  listing: ListingListRow;
  onWillOpen: RowNotice;
  onClose: RowNotice;
};

/** A favorite that a swipe to the left offers to remove. */
export function SwipeableFavoriteRow({ listing, onWillOpen, onClose }: SwipeableFavoriteRowProps) {
  const { translate } = useTranslate();
  const toggle = useToggleFavorite(listing.id);
  const swipeable = useRef<SwipeableMethods>(null);
  const [close] = useState(() => () => swipeable.current?.close());
  const [isOpen, setIsOpen] = useState(false);

  function remove() {
    close();
    onClose(listing.id, close);
    toggle
      .mutateAsync(false)
      .catch(() => showToast({ tone: 'error', title: translate('favorites.error') }));
  }

  return (
    <Animated.View exiting={FadeOut.duration(Motion.quick)}>
      <Swipeable
        ref={swipeable}
        friction={1.6}
        rightThreshold={56}
        overshootLeft={false}
        overshootRight={false}
        enableTrackpadTwoFingerGesture
        containerStyle={{ overflow: 'visible' }}
        onSwipeableWillOpen={() => {
          onWillOpen(listing.id, close);
          setIsOpen(true);
        }}
        onSwipeableWillClose={() => setIsOpen(false)}
        onSwipeableClose={() => onClose(listing.id, close)}
        renderRightActions={(progress) => (
          <RemoveFavoriteAction
            progress={progress}
            isOpen={isOpen}
            pending={toggle.isPending}
            onPress={remove}
          />
        )}
      >
        <ListingRowCard variant="favorite" listing={listing} onPress={isOpen ? close : undefined} />
      </Swipeable>
    </Animated.View>
  );
}
