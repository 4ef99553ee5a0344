import type { ReactNode } from 'react';

import { ModalFrame } from '@/ui/ModalFrame';

import { ThingTile, type Thing } from './ThingTile';

const THINGS: Thing[] = [
  {
    icon: 'bicycle-outline',
    tone: 'jade',
    size: 84,
    tiltDegrees: -10,
    place: { top: '16%', left: '13%' },
  },
  {
    icon: 'book-outline',
    tone: 'indigo',
    size: 56,
    tiltDegrees: 8,
    place: { top: '46%', left: '5%' },
  },
  {
    icon: 'bed-outline',
    tone: 'ambar',
    size: 72,
    tiltDegrees: -6,
    place: { top: '72%', left: '14%' },
  },
  {
    icon: 'shirt-outline',
    tone: 'ciruela',
    size: 72,
    tiltDegrees: 9,
    place: { top: '20%', right: '9%' },
  },
  {
    icon: 'game-controller-outline',
    tone: 'pizarra',
    size: 84,
    tiltDegrees: -7,
    place: { top: '50%', right: '13%' },
  },
  {
    icon: 'football-outline',
    tone: 'salvia',
    size: 56,
    tiltDegrees: 12,
    place: { top: '79%', right: '6%' },
  },
];

export function AuthFrame({ children }: { children: ReactNode }) {
  const things = THINGS.map((thing) => <ThingTile key={thing.icon} {...thing} />);
  return (
    <ModalFrame size="narrow" scenery={things}>
      {children}
    </ModalFrame>
  );
}
