/** What a screen reader says of a control that shows several things: its label hides them all. */
export const spoken = (...parts: (string | false | null | undefined)[]) =>
  parts.filter(Boolean).join(', ');
