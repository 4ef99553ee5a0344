import { Component } from 'react';

import { Motion } from '@/ui/tokens';

import type { GapCloserProps } from './GapCloser';

type Tops = Map<Element, number> | null;

/**
 * Lets rows slide into the gap of one that has gone. All are measured before any is moved: taking
 * turns, as `itemLayoutAnimation` does in a browser, makes a long list stand still for a second.
 */
export class GapCloser extends Component<GapCloserProps> {
  private slides: Animation[] = [];

  private rows() {
    const scroller = this.props.list.current?.getScrollableNode() as HTMLElement | undefined;
    return Array.from(scroller?.firstElementChild?.children ?? []);
  }

  override getSnapshotBeforeUpdate({ count }: GapCloserProps): Tops {
    if (this.props.count >= count) return null;
    return new Map(this.rows().map((row) => [row, row.getBoundingClientRect().top]));
  }

  override componentDidUpdate(_props: GapCloserProps, _state: unknown, tops: Tops) {
    if (!tops || matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    for (const slide of this.slides) slide.cancel();
    const moved = this.rows().flatMap((row) => {
      const { top } = row.getBoundingClientRect();
      const distance = (tops.get(row) ?? top) - top;
      return distance && top < innerHeight ? [{ row, distance }] : [];
    });
    this.slides = moved.map(({ row, distance }) =>
      row.animate(
        { transform: [`translateY(${distance}px)`, 'none'] },
        { duration: Motion.base, easing: 'ease' },
      ),
    );
  }

  override render() {
    return this.props.children;
  }
}
