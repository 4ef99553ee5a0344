import { View } from 'react-native';

import { formatPrice } from '@/data/format';
import { useTranslate, type Language, type Translate } from '@/ui/i18n';
import { Layout, Space } from '@/ui/tokens';
import { usePassingStatus } from '@/ui/usePassingStatus';

import { ChatTargets } from './ChatTargets';
import {
  channelShareUrl,
  listingUrl,
  profileUrl,
  SHARE_CHANNELS,
  type SharePayload,
} from './links';
import type { ShareSubject } from './share-subject';
import { copyLink, openShareTarget, ShareError, shareLink } from './share-targets';
import { ShareAction, useTargetOutset } from './ShareAction';
import { ShareRail, ShareSection } from './ShareSection';
import { StatusLine } from './StatusLine';

function payloadOf(subject: ShareSubject, translate: Translate, language: Language): SharePayload {
  if (subject.kind === 'profile') {
    const { id, name } = subject;
    return { title: name, message: translate('share.profileText', { name }), url: profileUrl(id) };
  }
  const { id, title, priceMxn } = subject;
  const price = formatPrice(priceMxn, language);
  const message = translate('listing.detail.shareText', { title, price });
  return { title, message, url: listingUrl(id) };
}

type ShareMenuProps = {
  subject: ShareSubject;
  isOpen: boolean;
  onClose: () => void;
  /** Closes the sheet before the system's own opens. */
  onShareAfter?: (payload: SharePayload) => void;
  onPoster?: () => void;
  onReport?: () => void;
};

/** Where a listing or a profile can be sent. */
export function ShareMenu({
  subject,
  isOpen,
  onClose,
  onShareAfter,
  onPoster,
  onReport,
}: ShareMenuProps) {
  const { translate, language } = useTranslate();
  const outset = useTargetOutset();
  const { status, showStatus } = usePassingStatus();
  const payload = payloadOf(subject, translate, language);
  if (!isOpen && status) showStatus(null);

  function showFailure(error: unknown) {
    const isUnavailable = error instanceof ShareError && error.code === 'share_unavailable';
    const text = translate(isUnavailable ? 'listing.detail.shareUnavailable' : 'share.openFailed');
    showStatus({ text, failed: true });
  }

  const closeAfter = (sharing: Promise<unknown>) => sharing.then(() => onClose(), showFailure);

  const copy = () =>
    copyLink(payload.url).then(
      () => showStatus({ text: translate('share.linkCopied'), failed: false }),
      showFailure,
    );

  function report() {
    onClose();
    onReport?.();
  }

  return (
    <View style={{ gap: Space.lg }}>
      {subject.kind === 'listing' && (
        <ChatTargets listing={subject} isOpen={isOpen} onStatus={showStatus} />
      )}
      <ShareSection title={translate('share.sections.channels')}>
        <ShareRail>
          {SHARE_CHANNELS.map(({ key, icon, color }) => (
            <ShareAction
              key={key}
              icon={icon}
              disc={{ fill: color, ink: '#FFFFFF' }}
              label={translate(`share.channels.${key}`)}
              onPress={() => closeAfter(openShareTarget(channelShareUrl(key, payload)))}
            />
          ))}
          <ShareAction
            icon="ellipsis-horizontal"
            label={translate('share.channels.more')}
            onPress={() => (onShareAfter ? onShareAfter(payload) : closeAfter(shareLink(payload)))}
          />
        </ShareRail>
      </ShareSection>
      <ShareSection title={translate('share.sections.actions')}>
        <View style={[Layout.wrap2, { columnGap: 0, marginHorizontal: -outset }]}>
          <ShareAction icon="link" label={translate('share.copyLink')} onPress={copy} />
          {onPoster && (
            <ShareAction
              icon="image-outline"
              label={translate('share.createImage')}
              onPress={onPoster}
            />
          )}
          {onReport && (
            <ShareAction icon="flag-outline" label={translate('share.report')} onPress={report} />
          )}
        </View>
      </ShareSection>
      <StatusLine status={status} />
    </View>
  );
}
