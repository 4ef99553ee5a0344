/** How a list begins that takes the place of another one that was scrolled. */
export type ListStart = { contentOffset: { x: number; y: number }; minHeight: number };

export const AT_TOP: ListStart = { contentOffset: { x: 0, y: 0 }, minHeight: 0 };
