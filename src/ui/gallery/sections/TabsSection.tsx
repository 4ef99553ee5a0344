import { useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';

import { PlainPressable } from '../../controls/PlainPressable';
import { SearchPill } from '../../controls/SearchPill';
import { SegmentedTabs } from '../../controls/SegmentedTabs';
import { TabPager } from '../../controls/TabPager';
import { Text } from '../../controls/Text';
import { UnderlineTabs } from '../../controls/UnderlineTabs';
import { Space } from '../../tokens';

const FEEDS = [
  { value: 'following', label: 'Siguiendo' },
  { value: 'forYou', label: 'Para ti' },
  { value: 'recent', label: 'Recientes' },
] as const;
const PAGES = ['active', 'reserved', 'sold'] as const;
const PAGE_SEGMENTS = [
  { value: 'active', label: 'Activos (12)' },
  { value: 'reserved', label: 'Apartados' },
  { value: 'sold', label: 'Vendidos' },
] as const;
const SUGGESTIONS = ['¿Qué buscas?', 'bicicleta rodada 26', 'sillón para sala pequeña'];

function SearchPills() {
  const [query, setQuery] = useState('');
  const [isBusy, setIsBusy] = useState(false);
  const [step, setStep] = useState(0);

  useEffect(() => {
    const timer = setInterval(() => setStep((previous) => previous + 1), 2000);
    return () => clearInterval(timer);
  }, []);

  const rolling = SUGGESTIONS[step % SUGGESTIONS.length];
  const camera = { onCameraPress: () => setIsBusy(!isBusy), cameraBusy: isBusy };
  return (
    <View style={{ gap: Space.md }}>
      <SearchPill placeholder="¿Qué buscas?" displayPlaceholder={rolling} {...camera} />
      <SearchPill placeholder="¿Qué buscas?" flat height={42} />
      <SearchPill
        placeholder="Buscar en tus chats y en todo lo que alguna vez escribiste"
        displayPlaceholder={rolling}
        query={query}
        onChangeText={setQuery}
        onSubmit={setQuery}
        onClear={query ? () => setQuery('') : undefined}
        trailingSubmit
        {...camera}
      />
    </View>
  );
}

export function TabsSection() {
  const [feed, setFeed] = useState<(typeof FEEDS)[number]['value']>('forYou');
  const [page, setPage] = useState<(typeof PAGES)[number]>('reserved');
  const [changes, setChanges] = useState(0);
  const progress = useSharedValue(1);

  return (
    <View style={{ gap: Space.lg }}>
      <SearchPills />
      <UnderlineTabs segments={FEEDS} value={feed} onChange={setFeed} />
      <SegmentedTabs variant="flat" segments={FEEDS} value={feed} onChange={setFeed} />
      <SegmentedTabs segments={PAGE_SEGMENTS} value={page} onChange={setPage} progress={progress} />
      <Text testID="pager-state">{`${page}, ${changes} swipes`}</Text>
      <TabPager
        values={PAGES}
        value={page}
        progress={progress}
        style={{ flexBasis: 240 }}
        onChange={(next) => {
          setPage(next);
          setChanges((count) => count + 1);
        }}
      >
        {(entry) => (
          <ScrollView testID={`page-${entry}`} contentContainerStyle={{ gap: Space.md }}>
            {Array.from({ length: 20 }, (_, index) => (
              <PlainPressable key={index} accessibilityRole="button">
                <Text>{`${entry} ${index + 1}`}</Text>
              </PlainPressable>
            ))}
          </ScrollView>
        )}
      </TabPager>
    </View>
  );
}
