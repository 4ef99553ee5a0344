/** Reads title, brand and description from the lines written so far; "-" stands for none. */
export function readDraft(text: string) {
  const [title = '', brand = '', ...description] = text.trimStart().split('\n');
  const clean = (part: string, length: number) => {
    const trimmed = part.trim();
    return trimmed === '-' ? '' : trimmed.slice(0, length).trim();
  };
  return {
    title: clean(title, 80),
    brand: clean(brand, 40),
    description: clean(description.join('\n'), 2000),
  };
}
