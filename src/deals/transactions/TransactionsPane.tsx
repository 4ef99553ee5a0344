import { FlatList } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { hasLoadFailed } from '@/data/load-state';
import { HorizontalProductCardSkeleton } from '@/listing-cards/rows/HorizontalProductCard';
import { Text } from '@/ui/controls/Text';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { SkeletonRows } from '@/ui/states/Skeleton';
import { Layout, Space } from '@/ui/tokens';

import type { TradeRole } from '../handoffs/transaction-state';
import { HandoffTransactionCard } from './HandoffTransactionCard';
import { TransactionCard } from './TransactionCard';
import {
  useTransactions,
  type HandoffEntry,
  type SaleEntry,
  type Transactions,
} from './transactions';

const EMPTY = {
  buyer: { icon: 'bag-handle-outline', title: 'transactions.empty.purchases' },
  seller: { icon: 'storefront-outline', title: 'transactions.empty.sales' },
} as const;

type Entry = { key: string } & (
  | { kind: 'header'; label: TextKey }
  | { kind: 'handoff'; handoff: HandoffEntry }
  | { kind: 'sale'; sale: SaleEntry }
);

const section = (key: string, label: TextKey, rows: Entry[]): Entry[] =>
  rows.length > 0 ? [{ key, kind: 'header', label }, ...rows] : [];

const toEntries = ({ inProgress, completed }: Transactions) => [
  ...section(
    'in-progress',
    'transactions.sections.inProgress',
    inProgress.map((handoff) => ({ key: `handoff:${handoff.id}`, kind: 'handoff', handoff })),
  ),
  ...section(
    'completed',
    'transactions.sections.completed',
    completed.map((sale) => ({ key: `sale:${sale.id}`, kind: 'sale', sale })),
  ),
];

type TransactionsPaneProps = {
  role: TradeRole;
  /** Shared with the other pane. */
  refresh: { refreshing: boolean; onRefresh: () => void };
};

export function TransactionsPane({ role, refresh }: TransactionsPaneProps) {
  const { translate } = useTranslate();
  const insets = useSafeAreaInsets();
  const transactions = useTransactions(role);
  const refreshControl = usePullToRefreshControl(refresh);
  const hasFailed = hasLoadFailed(transactions);

  if (transactions.isPending && !hasFailed) {
    return (
      <SkeletonRows count={5} style={[Layout.contentPageGrow, { flex: 1, overflow: 'hidden' }]}>
        <HorizontalProductCardSkeleton withFooter />
      </SkeletonRows>
    );
  }
  return (
    <FlatList
      data={transactions.data ? toEntries(transactions.data) : []}
      renderItem={({ item }) => <Row entry={item} role={role} />}
      ListEmptyComponent={
        hasFailed ? (
          <EmptyState
            icon="alert-circle-outline"
            title={translate('transactions.loadError')}
            actionLabel={translate('common.retry')}
            onActionPress={refresh.onRefresh}
          />
        ) : (
          <EmptyState icon={EMPTY[role].icon} title={translate(EMPTY[role].title)} />
        )
      }
      refreshControl={refreshControl}
      contentContainerStyle={[Layout.contentPageGrow, { paddingBottom: Space.lg + insets.bottom }]}
    />
  );
}

function Row({ entry, role }: { entry: Entry; role: TradeRole }) {
  const { translate } = useTranslate();
  if (entry.kind === 'sale') return <TransactionCard transaction={entry.sale} role={role} />;
  if (entry.kind === 'handoff') {
    return <HandoffTransactionCard transaction={entry.handoff} role={role} />;
  }
  return (
    <Text role="heading" rung="headline" weight="semibold" style={{ marginTop: Space.xs }}>
      {translate(entry.label)}
    </Text>
  );
}
