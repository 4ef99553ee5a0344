import type { UseQueryResult } from '@tanstack/react-query';
import { useRouter, type Href } from 'expo-router';
import { Fragment, type ReactNode } from 'react';
import { ScrollView, View } from 'react-native';

import { hasLoadFailed, whileOnline } from '@/data/load-state';
import { PressableCard } from '@/ui/controls/Card';
import { EmptyState } from '@/ui/states/EmptyState';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { usePullToRefresh, usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { SkeletonRows } from '@/ui/states/Skeleton';
import { Layout, Space } from '@/ui/tokens';

import { BonesCard, type Bones } from '../CardParts';

const ROWS = { gap: Space.sm };

type TrayProps<Row> = {
  query: UseQueryResult<Row[]>;
  renderRow: (row: Row) => ReactNode;
  skeleton: { count: number; bones: Bones };
  emptyTitle: string;
  /** The filters above the cases. */
  children: ReactNode;
};

/** A page of cases. */
export function Tray<Row extends { id: string }>({
  query,
  renderRow,
  skeleton,
  emptyTitle,
  children,
}: TrayProps<Row>) {
  const reload = () => whileOnline(query.refetch());
  const refreshControl = usePullToRefreshControl(usePullToRefresh(reload));

  function cases() {
    if (hasLoadFailed(query))
      return <LoadErrorState onRetry={reload} retrying={query.isFetching} />;
    if (!query.data) {
      return (
        <SkeletonRows count={skeleton.count} style={ROWS}>
          <BonesCard bones={skeleton.bones} />
        </SkeletonRows>
      );
    }
    if (query.data.length === 0) return <EmptyState icon="file-tray-outline" title={emptyTitle} />;
    return (
      <View style={ROWS}>
        {query.data.map((row) => (
          <Fragment key={row.id}>{renderRow(row)}</Fragment>
        ))}
      </View>
    );
  }

  return (
    <ScrollView
      alwaysBounceVertical
      refreshControl={refreshControl}
      contentContainerStyle={Layout.contentPageGrow}
    >
      {children}
      {cases()}
    </ScrollView>
  );
}

export function TrayCard({ href, children }: { href: Href; children: ReactNode }) {
  const router = useRouter();
  return (
    <PressableCard feedback="fade" onPress={() => router.push(href)} style={Layout.cardBody}>
      {children}
    </PressableCard>
  );
}
