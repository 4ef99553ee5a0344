import { useRouter } from 'expo-router';
import { View } from 'react-native';

import type { DescriptionProgress } from '@/data/listings/ai';
import { Button } from '@/ui/controls/Button';
import { Divider } from '@/ui/controls/Divider';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { Pressable } from '@/ui/controls/Pressable';
import { Reveal } from '@/ui/controls/Reveal';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Space, UpperCaption } from '@/ui/tokens';

import { GhostLine } from '../form/GhostLine';
import type { DraftState } from './draft-analysis';

export type DraftProposalProps = DraftState & {
  onAccept: () => void;
  onDismiss: () => void;
  onRegenerate: () => void;
};

const BLOCK = { gap: Space.sm, paddingTop: Space.md, paddingBottom: Space.sm };
const PILL = { alignSelf: 'flex-start', paddingHorizontal: Space.lg } as const;

type HeadButtonProps = { icon: IconName; label: string; onPress: () => void };

function HeadButton({ icon, label, onPress }: HeadButtonProps) {
  const { textSecondary } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={10}
      onPress={onPress}
      style={{ marginLeft: Space.md }}
    >
      <Icon name={icon} color={textSecondary} />
    </Pressable>
  );
}

function DraftText({ title, description }: DescriptionProgress) {
  return (
    <>
      <Text rung="bodyStrong" scale="form">
        {title}
      </Text>
      {!!description && (
        <Text rung="bodySmall" weight="plain" color="textSecondary" scale="form" leading={1.45}>
          {description}
        </Text>
      )}
    </>
  );
}

function DraftBody({ proposal, partial, onAccept }: DraftProposalProps) {
  const { translate } = useTranslate();
  const text = proposal ?? partial;
  if (!text?.title) {
    return (
      <>
        <GhostLine width="55%" height={14} />
        <GhostLine width="88%" />
        <GhostLine width="72%" />
      </>
    );
  }
  return (
    <>
      <DraftText title={text.title} description={text.description} />
      {proposal && (
        <Reveal style={{ gap: Space.sm }}>
          {!!proposal.brand && (
            <Text rung="caption" color="textSecondary" scale="form">
              {proposal.brand}
            </Text>
          )}
          <Button
            size="sm"
            title={translate('listing.ai.useSuggestion')}
            onPress={onAccept}
            style={PILL}
          />
        </Reveal>
      )}
    </>
  );
}

/** What the AI would write, while it writes and until it is used or dismissed. */
export function DraftProposal(draft: DraftProposalProps) {
  const { tint } = useTheme();
  const { translate } = useTranslate();
  const router = useRouter();
  const isLoading = draft.phase === 'loading';
  const head = translate(isLoading ? 'listing.ai.drafting' : 'listing.ai.suggestionTitle');

  if (draft.dismissed) {
    return (
      <>
        <Divider />
        <View style={BLOCK}>
          <Button
            variant="tonal"
            size="sm"
            icon="sparkles"
            title={translate('listing.ai.regenerate')}
            onPress={draft.onRegenerate}
            style={PILL}
          />
        </View>
      </>
    );
  }
  if (!isLoading && !draft.proposal) return null;

  return (
    <>
      <Divider />
      <View role="group" aria-live="polite" aria-label={head} aria-busy={isLoading} style={BLOCK}>
        <View style={Layout.row2}>
          {isLoading ? (
            <Loader size={14} color={tint} />
          ) : (
            <Icon name="sparkles" size="sm" color={tint} />
          )}
          <Text color="accentOnChrome" scale="form" style={[UpperCaption, { flex: 1 }]}>
            {head}
          </Text>
          <HeadButton
            icon="information-circle-outline"
            label={translate('listing.ai.about')}
            onPress={() => router.push('/legal/ai')}
          />
          {!isLoading && (
            <HeadButton
              icon="close"
              label={translate('listing.ai.dismiss')}
              onPress={draft.onDismiss}
            />
          )}
        </View>
        <DraftBody {...draft} />
      </View>
    </>
  );
}
