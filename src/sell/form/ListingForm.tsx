import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { View } from 'react-native';

import { useCoverSuggestions } from '@/data/listings/ai';
import type { LocalImage } from '@/data/media/local-image';
import { GuidanceCard } from '@/guidance/GuidanceCard';
import { useIsDesktop } from '@/ui/device';
import { BottomBar } from '@/ui/fields/BottomBar';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { ListingComposeCard } from '../compose/ListingComposeCard';
import { useListingAutofill } from '../compose/useListingAutofill';
import { DeliverySection } from '../delivery/DeliverySection';
import { ListingDetailsCard } from '../details/ListingDetailsCard';
import { PhotoPicker } from '../photos/PhotoPicker';
import { PriceSection } from '../price/PriceSection';
import { ListingFormContext } from './form-context';
import type { ListingFormProps } from './form-props';
import { createListingFormState } from './form-state';
import { ListingActionRow } from './ListingActionRow';
import { ListingFormShell, type ListingFormShellHandle } from './ListingFormShell';
import { ListingProgressRail } from './ListingProgressRail';
import { useFormKeptForCamera } from './useFormKeptForCamera';
import { useListingFormRuntime } from './useListingFormRuntime';

/** The form of a new listing and of one that is edited. Saving and navigating are its host's. */
function ListingForm(props: ListingFormProps) {
  const { defaultValues } = props;
  const [form] = useState(() => createListingFormState(defaultValues));
  useLayoutEffect(() => {
    if (defaultValues) form.adoptDefaults(defaultValues);
  }, [form, defaultValues]);

  return (
    <ListingFormContext value={form}>
      <ListingFormBody {...props} />
    </ListingFormContext>
  );
}

/** It comes with the code of its screens, which is itself loaded late. */
export const DeferredListingForm = ListingForm;

function QuietDetailsCard({ photos }: { photos: LocalImage[] }) {
  return <ListingDetailsCard mode="quiet" suggestions={useCoverSuggestions(photos)} />;
}

function ListingFormBody(props: ListingFormProps) {
  const { submitLabel, submittingLabel, serverError, onSaveDraft, onOpenDrafts, footer } = props;
  const { translate } = useTranslate();
  const isDesktop = useIsDesktop();
  const isPanel = props.suggestMode === 'panel';
  const shell = useRef<ListingFormShellHandle>(null);
  const jumpTo = (key: string) => shell.current?.scrollToSection(key);
  const runtime = useListingFormRuntime(props, jumpTo);
  const { photos, hasChanges, pending } = runtime;
  const { phase, suggestions, draft, onPhotosChanged } = useListingAutofill({ enabled: isPanel });

  // The button is at hand wherever the form is scrolled to; its failure must be too.
  useEffect(() => {
    if (serverError) shell.current?.scrollToSection('server-error');
  }, [serverError]);

  function changePhotos(changed: LocalImage[]) {
    runtime.changePhotos(changed);
    if (isPanel) onPhotosChanged(changed);
  }

  const aroundCamera = useFormKeptForCamera(props, photos, changePhotos);

  const barAction = hasChanges
    ? onSaveDraft && { title: translate('listing.saveDraft'), onPress: runtime.saveDraft }
    : onOpenDrafts && { title: translate('drafts.title'), onPress: onOpenDrafts };

  const actions = (
    <View key="desktop-submit" style={{ width: '100%', gap: isDesktop ? Space.md : Space.xs }}>
      <ListingProgressRail
        photosComplete={photos.length > 0}
        submitAttempted={runtime.submitAttempted}
        onJump={jumpTo}
      />
      <ListingActionRow
        pending={pending}
        barAction={barAction}
        note={isPanel ? translate('listing.freeNote') : undefined}
        submitTitle={(pending === 'submit' && submittingLabel) || submitLabel}
        onSubmit={runtime.publish}
      />
    </View>
  );

  return (
    <ListingFormShell
      ref={shell}
      locked={pending !== undefined}
      bar={!isDesktop && <BottomBar>{actions}</BottomBar>}
    >
      <PhotoPicker
        key="photos"
        picking={runtime.picking}
        photos={photos}
        onChange={changePhotos}
        aroundCamera={aroundCamera}
        error={runtime.photosError}
        analysisActive={draft.phase === 'loading'}
        uploadStatus={props.photoUploadStatus}
      />
      <ListingComposeCard
        key="compose"
        draft={
          isPanel
            ? {
                phase: draft.phase,
                proposal: draft.proposal,
                partial: draft.partial,
                dismissed: draft.dismissed,
                onAccept: draft.accept,
                onDismiss: draft.dismiss,
                onRegenerate: () => draft.regenerate(photos),
              }
            : undefined
        }
      />
      {isPanel ? (
        <ListingDetailsCard key="details" mode="panel" phase={phase} suggestions={suggestions} />
      ) : (
        <QuietDetailsCard key="details" photos={photos} />
      )}
      <PriceSection key="price" />
      <DeliverySection key="delivery" />
      {serverError ? <ServerError key="server-error" message={serverError} /> : null}
      {props.showTips && <GuidanceCard key="tips" id="sell.faster" />}
      {isDesktop && actions}
      {footer ? <View key="footer">{footer}</View> : null}
    </ListingFormShell>
  );
}
