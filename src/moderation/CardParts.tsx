import type { ReactNode } from 'react';
import type { DimensionValue } from 'react-native';

import { Card } from '@/ui/controls/Card';
import { Text, type TextProps } from '@/ui/controls/Text';
import { Skeleton } from '@/ui/states/Skeleton';
import { Layout } from '@/ui/tokens';

// Without it a browser lets a long link push its text out of the card.
const WITHIN_CARD = { maxWidth: '100%' } as const;

export const TextCard = ({ children }: { children: ReactNode }) => (
  <Card style={Layout.cardBody}>{children}</Card>
);

export const Heading = (props: TextProps) => (
  <Text rung="bodyStrong" style={WITHIN_CARD} {...props} />
);

export const Paragraph = (props: TextProps) => (
  <Text rung="bodySmall" leading={1.43} style={WITHIN_CARD} {...props} />
);

/** Who and when, in small print. */
export const Meta = (props: TextProps) => (
  <Text rung="caption" color="textSecondary" style={WITHIN_CARD} {...props} />
);

export type Bones = [width: DimensionValue, height: number][];

/** A card whose lines are loading. */
export const BonesCard = ({ bones }: { bones: Bones }) => (
  <TextCard>
    {bones.map(([width, height], index) => (
      <Skeleton key={index} width={width} height={height} radius="pill" />
    ))}
  </TextCard>
);
