import { Stack, useLocalSearchParams } from 'expo-router';
import { View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';

import { whileOnline } from '@/data/load-state';
import { useUserId } from '@/data/session';
import { SegmentedTabs } from '@/ui/controls/SegmentedTabs';
import { TabPager } from '@/ui/controls/TabPager';
import { useTranslate } from '@/ui/i18n';
import { useSetParams } from '@/ui/navigation';
import { usePullToRefresh } from '@/ui/states/pull-to-refresh';
import { SignedOutView } from '@/ui/states/SignedOutView';
import { Layout, LayoutSpacing, Space } from '@/ui/tokens';

import type { TradeRole } from '../handoffs/transaction-state';
import { useTransactions, type Transactions } from './transactions';
import { TransactionsPane } from './TransactionsPane';

const ROLES: TradeRole[] = ['buyer', 'seller'];

const counted = (trades?: Transactions) => ({
  count: trades ? trades.inProgress.length + trades.completed.length : 0,
});

export function TransactionsScreen() {
  const { translate } = useTranslate();
  const userId = useUserId();
  return (
    <>
      <Stack.Screen options={{ title: translate('transactions.title') }} />
      {userId === null ? <SignedOutView icon="receipt-outline" /> : <PurchasesAndSales />}
    </>
  );
}

function PurchasesAndSales() {
  const { translate } = useTranslate();
  const setParams = useSetParams<{ role: TradeRole }>();
  const role: TradeRole = useLocalSearchParams().role === 'seller' ? 'seller' : 'buyer';
  const setRole = (role: TradeRole) => setParams({ role });
  const progress = useSharedValue(ROLES.indexOf(role));
  const purchases = useTransactions('buyer');
  const sales = useTransactions('seller');
  const refresh = usePullToRefresh(() =>
    whileOnline(Promise.all([purchases.refetch(), sales.refetch()])),
  );

  return (
    <View style={Layout.contentWidth}>
      <View style={{ padding: LayoutSpacing.pageGutter, paddingBottom: Space.xs }}>
        <SegmentedTabs
          segments={[
            {
              value: 'buyer',
              label: translate('transactions.tabs.purchases', counted(purchases.data)),
            },
            { value: 'seller', label: translate('transactions.tabs.sales', counted(sales.data)) },
          ]}
          value={role}
          onChange={setRole}
          progress={progress}
        />
      </View>
      <TabPager values={ROLES} value={role} onChange={setRole} progress={progress}>
        {(page) => <TransactionsPane role={page} refresh={refresh} />}
      </TabPager>
    </View>
  );
}
