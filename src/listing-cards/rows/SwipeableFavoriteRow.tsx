import { useRef, useState } from 'react';
import { Platform } from 'react-native';
import Swipeable, { type SwipeableMethods } from 'react-native-gesture-handler/ReanimatedSwipeable';
import Animated, { FadeOut } from 'react-native-reanimated';

import { useTranslate } from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';
import { Motion } from '@/ui/tokens';

import { useToggleFavorite } from '../favorites/favorites';
import type { ListingListRow } from '../listing-list-row';
import { useOpenListing } from '../useOpenListing';
import { ListingRowCard } from './ListingRowCard';
import { RemoveByKeys } from './RemoveByKeys';
import { RemoveFavoriteAction } from './RemoveFavoriteAction';

// In a browser rows that are scrolled away would fade too, one measured after the other.
const FADE = Platform.OS === 'web' ? undefined : FadeOut.duration(Motion.quick);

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
  const openListing = useOpenListing();
  const swipeable = useRef<SwipeableMethods>(null);
  const [close] = useState(() => () => swipeable.current?.close());
  const [isOpen, setIsOpen] = useState(false);

  // A browser ends a drag of the mouse with a click on the card.
  const wasDragged = useRef(false);
  const noteDrag = () => void (wasDragged.current = Platform.OS === 'web');

  function handlePress() {
    if (wasDragged.current) wasDragged.current = false;
    else if (isOpen) close();
    else openListing(listing.id);
  }

  function remove() {
    close();
    onClose(listing.id, close);
    toggle
      .mutateAsync(false)
      .catch(() => showToast({ tone: 'error', title: translate('favorites.error') }));
  }

  return (
    <Animated.View exiting={FADE} onPointerDown={() => (wasDragged.current = false)}>
      <Swipeable
        ref={swipeable}
        friction={1.6}
        rightThreshold={56}
        overshootLeft={false}
        overshootRight={false}
        enableTrackpadTwoFingerGesture
        containerStyle={{ overflow: 'visible' }}
        onSwipeableOpenStartDrag={noteDrag}
        onSwipeableCloseStartDrag={noteDrag}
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
        <ListingRowCard variant="favorite" listing={listing} onPress={handlePress} />
      </Swipeable>
      {!isOpen && <RemoveByKeys title={listing.title} onPress={remove} />}
    </Animated.View>
  );
}
