import { View } from 'react-native';

import { Chip } from '@/ui/controls/Chip';
import { Rail } from '@/ui/controls/Rail';
import { SearchPill } from '@/ui/controls/SearchPill';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { Control, Layout, Space } from '@/ui/tokens';

import { CHAT_FILTERS, type ChatFilter } from './filters';

const SEARCH = { paddingHorizontal: Space.lg, paddingTop: Space.md };
const CHIPS = { ...Layout.row2, paddingHorizontal: Space.lg, paddingVertical: Space.md };

export function InboxTitle() {
  const { translate } = useTranslate();
  return (
    <Text accessibilityRole="header" rung="display" serif scale="chrome" style={SEARCH}>
      {translate('chats.title')}
    </Text>
  );
}

type ConversationSearchProps = { value: string; onChange: (query: string) => void };

export function ConversationSearch({ value, onChange }: ConversationSearchProps) {
  const { translate } = useTranslate();
  return (
    <View style={SEARCH}>
      <SearchPill
        query={value}
        placeholder={translate('chats.searchPlaceholder')}
        onChangeText={onChange}
        onSubmit={onChange}
        onClear={value ? () => onChange('') : undefined}
      />
    </View>
  );
}

type FilterChipsProps = { value: ChatFilter; onChange: (filter: ChatFilter) => void };

export function FilterChips({ value, onChange }: FilterChipsProps) {
  const { translate } = useTranslate();
  return (
    <View>
      <Rail contentContainerStyle={CHIPS}>
        {CHAT_FILTERS.map((filter) => (
          <Chip
            key={filter}
            label={translate(`chats.filters.${filter}`)}
            selected={filter === value}
            onPress={() => onChange(filter)}
          />
        ))}
      </Rail>
    </View>
  );
}

export function InboxHeaderSkeleton() {
  return (
    <SkeletonGroup style={{ overflow: 'hidden' }}>
      <View style={SEARCH}>
        <Skeleton width="100%" height={Control.md} radius="pill" />
      </View>
      <View style={CHIPS}>
        {CHAT_FILTERS.map((filter) => (
          <Skeleton key={filter} width={74} height={31} radius="pill" />
        ))}
      </View>
    </SkeletonGroup>
  );
}
