import { startTransition } from 'react';

import { END_THRESHOLD, type Identified } from './masonry-props';
import {
  fillSlots,
  lacksImminentRow,
  placeRows,
  rowsInReach,
  type Slots,
  type Viewport,
} from './masonry-slots';

const HEIGHT_STEP = 1000;

type Drawing = { slots: Slots; isNearEnd: boolean };

export const NOTHING_DRAWN: Drawing = { slots: [], isNearEnd: true };

/** Measures and places the cells of one list in a browser, and tells React which rows to draw. */
export class MasonryDriver {
  private rows: Identified[] = [];
  private heights = new Map<string, number>();
  private layout = placeRows([], 1, this.heights);
  private view: Viewport = { top: 0, height: 0 };
  private cells = new Map<string, { element: HTMLElement; top?: number; column?: number }>();
  private sizes = new ResizeObserver((entries) => this.measure(entries));
  private elements?: { scroller: HTMLElement; area: HTMLElement };
  private wanted: Drawing = NOTHING_DRAWN;
  private drawn: Drawing = NOTHING_DRAWN;
  private draw?: (drawing: Drawing) => void;

  constructor(private columns: number) {}

  attach(scroller: HTMLElement, area: HTMLElement) {
    this.elements = { scroller, area };
    this.sizes.observe(scroller);
    return () => this.sizes.unobserve(scroller);
  }

  drawWith(draw: (drawing: Drawing) => void) {
    this.draw = draw;
  }

  /** Watching anew brings a size also when the new row is as high as the last one. */
  watchCell(element: HTMLElement, id: string) {
    this.cells.set(id, { element });
    this.sizes.observe(element);
    return () => {
      this.cells.delete(id);
      this.sizes.unobserve(element);
    };
  }

  setRows(rows: Identified[]) {
    this.rows = rows;
    this.arrange();
    this.follow();
  }

  didDraw(drawing: Drawing) {
    this.drawn = drawing;
    this.placeCells();
  }

  /** A covered screen measures as empty; the list then keeps what it had. */
  isShown() {
    return Boolean(this.elements?.scroller.clientHeight);
  }

  offset() {
    return this.elements?.scroller.scrollTop ?? 0;
  }

  heightsBelow() {
    const { top, height } = this.view;
    return height > 0 ? (this.layout.height - top - height) / height : Infinity;
  }

  isNearEnd() {
    return this.heightsBelow() < END_THRESHOLD;
  }

  /** Rows ahead of the view are drawn a few at a time, in pieces between the frames. */
  follow() {
    if (this.elements && this.isShown()) {
      const { scroller, area } = this.elements;
      this.view = { top: scroller.scrollTop - area.offsetTop, height: scroller.clientHeight };
    }
    const reach = rowsInReach(this.layout.places, this.view);
    const isNearEnd = this.isNearEnd();
    this.sizeArea(isNearEnd);

    const { slots: held } = this.wanted;
    if (lacksImminentRow(this.drawn.slots, reach) || isNearEnd !== this.wanted.isNearEnd) {
      const slots = lacksImminentRow(held, reach) ? fillSlots(held, reach, this.focusedId()) : held;
      this.request({ slots, isNearEnd });
    } else if (this.drawn === this.wanted) {
      const slots = fillSlots(held, reach, this.focusedId());
      if (slots !== held) startTransition(() => this.request({ slots, isNearEnd }));
    }
  }

  private focusedId() {
    for (const [id, { element }] of this.cells) {
      if (element.contains(document.activeElement)) return id;
    }
  }

  private request(drawing: Drawing) {
    this.wanted = drawing;
    this.draw?.(drawing);
  }

  private measure(entries: ResizeObserverEntry[]) {
    for (const [id, { element }] of this.cells) {
      const height = entries.find(({ target }) => target === element)?.contentRect.height;
      if (height) this.heights.set(id, height);
    }
    this.arrange();
    this.follow();
  }

  private arrange() {
    this.layout = placeRows(this.rows, this.columns, this.heights);
    this.placeCells();
  }

  /** Each change lays the whole list out again, so the height is exact only where its end matters. */
  private sizeArea(isExact: boolean) {
    const { height } = this.layout;
    const rough = Math.ceil(height / HEIGHT_STEP) * HEIGHT_STEP;
    this.elements?.area.style.setProperty('height', `${isExact ? height : rough}px`);
  }

  /**
   * Keys and screen readers follow the document, so its order is the feed's. Cells with a new row move
   * first: that mostly leaves the others, and the focus, where they are.
   */
  private orderCells() {
    const backwards = this.layout.places.flatMap(({ id }) => this.cells.get(id) ?? []).reverse();
    for (const movesAny of [false, true]) {
      let next: HTMLElement | null = null;
      for (const { element, top } of backwards) {
        const mayMove = movesAny || top === undefined;
        if (mayMove && element.nextSibling !== next)
          element.parentNode?.insertBefore(element, next);
        next = element;
      }
    }
  }

  private placeCells() {
    this.orderCells();
    for (const { id, column, top } of this.layout.places) {
      const cell = this.cells.get(id);
      if (!cell || (cell.top === top && cell.column === column)) continue;
      Object.assign(cell, { top, column });
      cell.element.style.top = `${top}px`;
      cell.element.style.left = `${(100 * column) / this.columns}%`;
    }
  }
}
