import type { UseQueryResult } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';

import { hasLoadFailed, whileOnline } from '@/data/load-state';
import { EmptyState } from '@/ui/states/EmptyState';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { SkeletonGroup } from '@/ui/states/Skeleton';
import { Layout } from '@/ui/tokens';

import { BonesCard, type Bones } from '../CardParts';

type CasePageProps<Row> = {
  query: UseQueryResult<Row | null>;
  bones: Bones;
  notFoundTitle: string;
  children: (row: Row) => ReactNode;
};

/** The page of one report or appeal. */
export function CasePage<Row>({ query, bones, notFoundTitle, children }: CasePageProps<Row>) {
  if (hasLoadFailed(query)) {
    return (
      <LoadErrorState onRetry={() => whileOnline(query.refetch())} retrying={query.isFetching} />
    );
  }
  if (query.data === undefined) {
    return (
      <SkeletonGroup style={Layout.formPageGrow}>
        <BonesCard bones={bones} />
      </SkeletonGroup>
    );
  }
  if (query.data === null) return <EmptyState icon="file-tray-outline" title={notFoundTitle} />;
  return (
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={Layout.formPageGrow}>
      {children(query.data)}
    </ScrollView>
  );
}
