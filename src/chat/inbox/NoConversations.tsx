import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { ConversationIllustration } from '@/ui/states/illustrations/ConversationIllustration';

type NoConversationsProps = {
  isSearching: boolean;
  /** There are conversations, and only the filter hides them. */
  isFiltering: boolean;
  onShowAll: () => void;
};

export function NoConversations({ isSearching, isFiltering, onShowAll }: NoConversationsProps) {
  const { translate } = useTranslate();
  if (isSearching) {
    return <EmptyState icon="search-outline" title={translate('chats.searchEmpty')} />;
  }
  if (isFiltering) {
    return (
      <EmptyState
        icon="funnel-outline"
        title={translate('chats.filterEmpty')}
        actionLabel={translate('chats.filterShowAll')}
        onActionPress={onShowAll}
      />
    );
  }
  return (
    <EmptyState
      illustration={<ConversationIllustration />}
      title={translate('chats.empty')}
      subtitle={translate('chats.emptyHint')}
    />
  );
}
