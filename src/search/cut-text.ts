/** The start of a text, never ending in half of an emoji. */
export const cutText = (text: string, maxLength: number) =>
  text.slice(0, maxLength).replace(/[\ud800-\udbff]$/, '');
