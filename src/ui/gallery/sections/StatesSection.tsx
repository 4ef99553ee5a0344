import { View } from 'react-native';

import { EmptyState } from '../../states/EmptyState';
import { LoadErrorState } from '../../states/LoadErrorState';
import { SignedOutView } from '../../states/SignedOutView';
import { Skeleton, SkeletonGroup, SkeletonRows } from '../../states/Skeleton';
import { Layout, Space } from '../../tokens';
import { Specimen } from '../Specimen';

function press() {}

export function StatesSection() {
  return (
    <View style={{ gap: Space.xl }}>
      <Specimen title="SkeletonRows" stacked>
        <SkeletonRows count={3} style={{ gap: Space.md }}>
          <View style={Layout.row3}>
            <Skeleton width={48} height={48} radius="pill" />
            <View style={Layout.textColumnLoose}>
              <Skeleton width="60%" height={14} radius="pill" />
              <Skeleton width="90%" height={12} radius="pill" />
            </View>
          </View>
        </SkeletonRows>
      </Specimen>
      <Specimen title="SkeletonGroup with shimmer; a lone bone" stacked>
        <SkeletonGroup shimmer style={{ width: 300, maxWidth: '100%', borderRadius: 14 }}>
          <Skeleton width="100%" height={200} radius={0} />
        </SkeletonGroup>
        <Skeleton width="50%" height={20} />
      </Specimen>
      <Specimen title="EmptyState" stacked>
        <EmptyState
          icon="bookmark-outline"
          title="Todavía no guardas búsquedas"
          subtitle="Guarda una búsqueda y te avisamos cuando alguien publique lo que quieres."
          actionLabel="Buscar"
          onActionPress={press}
        />
      </Specimen>
      <Specimen title="LoadErrorState" stacked>
        <LoadErrorState onRetry={press} />
      </Specimen>
      <Specimen title="SignedOutView" stacked>
        <View style={{ minHeight: 460 }}>
          <SignedOutView icon="heart-outline" />
        </View>
        <SignedOutView
          icon="chatbubbles-outline"
          variant="card"
          hint="Entra para hablar con quien vende lo que te gustó."
          showSignup
        />
      </Specimen>
    </View>
  );
}
