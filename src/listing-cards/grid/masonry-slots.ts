import { DRAW_AHEAD, type Identified } from './masonry-props';

/** Stands for the height of a cell until it has been drawn. */
const GUESSED_HEIGHT = 320;

/** Cells this many visible heights from the view are about to be seen, and can't wait their turn. */
const IMMINENT = 0.25;

/** Further cells wait until one is this near: each drawing paints the list anew, so they share one. */
const DUE = 1.1;
const MOST_AT_ONCE = 2;

type Place = { id: string; column: number; top: number; bottom: number };

/** What is visible, measured from the top of the first cell. */
export type Viewport = { top: number; height: number };

/** Ids of the rows that are drawn. Each slot is one cell, which takes another row when its own is far away. */
export type Slots = string[];

type Reach = { id: string; distance: number }[];

/** Puts each row under the shortest column. */
export function placeRows(rows: Identified[], columns: number, heights: Map<string, number>) {
  const ends = new Array<number>(columns).fill(0);
  const places = rows.map(({ id }): Place => {
    let column = 0;
    for (let other = 1; other < columns; other++) if (ends[other]! < ends[column]!) column = other;
    const top = ends[column]!;
    const bottom = top + (heights.get(id) ?? GUESSED_HEIGHT);
    ends[column] = bottom;
    return { id, column, top, bottom };
  });
  return { places, height: Math.max(...ends) };
}

/** How far a place is from the view, in visible heights. */
const distance = ({ top, bottom }: Place, view: Viewport) =>
  Math.max(0, top - view.top - view.height, view.top - bottom) / view.height;

/** The rows that are to be drawn, the nearest first. */
export function rowsInReach(places: Place[], view: Viewport): Reach {
  return places
    .filter((place) => distance(place, view) < DRAW_AHEAD)
    .map((place) => ({ id: place.id, distance: distance(place, view) }))
    .sort((a, b) => a.distance - b.distance);
}

export const lacksImminentRow = (slots: Slots, reach: Reach) =>
  reach.some(({ id, distance }) => distance <= IMMINENT && !slots.includes(id));

/**
 * The next step towards drawing what is in reach: all that is about to be seen, else a few that are due.
 * The row with the focus keeps its cell however far away it is.
 */
export function fillSlots(slots: Slots, reach: Reach, focusedId?: string) {
  const missing = reach.filter(({ id }) => !slots.includes(id));
  if (!missing[0] || missing[0].distance > DUE) return slots;

  const imminent = missing.filter(({ distance }) => distance <= IMMINENT);
  const filled = [...slots];
  for (const { id } of imminent.length > 0 ? imminent : missing.slice(0, MOST_AT_ONCE)) {
    const free = filled.findIndex(
      (held) => held !== focusedId && !reach.some((each) => each.id === held),
    );
    filled[free < 0 ? filled.length : free] = id;
  }
  return filled;
}
