import { useState } from 'react';

import { MAX_CHAT_IMAGES, type LocalImage } from '@/data/media/local-image';
import { pickChatImages, takeChatPhoto } from '@/data/media/pick';
import { DeferredPlacePickerModal } from '@/data/places/PlacePicker';
import { createPlacesSessionToken, type PickedPlace } from '@/data/places/places';
import { useTranslate } from '@/ui/i18n';
import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';
import type { useFailure } from '@/ui/useFailure';

import type { useChatSend } from '../sending/useChatSend';

const loadMediaComposer = () => import('../photos/MediaComposer');
const preloadMediaComposer = () => void loadMediaComposer().catch(() => {});

const takeOnePhoto = () => takeChatPhoto().then((photo) => (photo ? [photo] : []));

/** Sending photos and places, from picking them on; the caller draws `overlays`. */
export function useAttachments(
  { sendImages, sendLocation, isSendingImages }: ReturnType<typeof useChatSend>,
  { attempt, setFailure }: ReturnType<typeof useFailure>,
) {
  const { translate } = useTranslate();
  const [placePicker, setPlacePicker] = useState({ visible: false, sessionToken: '' });
  const [composingImages, setComposingImages] = useState<LocalImage[] | null>(null);
  const failPhotos = () => setFailure('chats.errors.imageFailed');
  const composer = useModuleOnDemand(composingImages, loadMediaComposer, () => {
    setComposingImages(null);
    failPhotos();
  });

  function compose(pick: () => Promise<LocalImage[]>) {
    if (isSendingImages()) return;
    preloadMediaComposer();
    pick().then((photos) => {
      if (photos.length === 0) return;
      setFailure();
      // A slow pick doesn't take away what was made of a later one.
      setComposingImages((open) => open ?? photos);
    }, failPhotos);
  }

  function sendPhotos(photos: LocalImage[]) {
    setComposingImages(null);
    void attempt(
      () => sendImages(photos),
      () => 'chats.errors.imageFailed',
    );
  }

  const sendPlace = (place: PickedPlace) =>
    void attempt(
      () => sendLocation(place),
      () => 'chats.errors.locationFailed',
    );

  return {
    pickImages: () => compose(pickChatImages),
    takePhoto: () => compose(takeOnePhoto),
    pickLocation: () => setPlacePicker({ visible: true, sessionToken: createPlacesSessionToken() }),
    overlays: (
      <>
        {composer && composingImages && (
          <composer.MediaComposer
            key={composingImages.map(({ uri }) => uri).join('|')}
            images={composingImages}
            maxImages={MAX_CHAT_IMAGES}
            onCancel={() => setComposingImages(null)}
            onConfirm={sendPhotos}
            onPickMore={pickChatImages}
            onTakePhoto={takeChatPhoto}
          />
        )}
        <DeferredPlacePickerModal
          {...placePicker}
          title={translate('chats.sendLocation')}
          placeholder={translate('places.searchPlaceholder')}
          allowCurrentLocation
          allowNearbyPlaces
          nearbyIntent="safe_meetup"
          onClose={() => setPlacePicker({ ...placePicker, visible: false })}
          onSelect={sendPlace}
        />
      </>
    ),
  };
}
