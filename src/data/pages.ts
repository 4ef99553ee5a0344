/** The rows of all pages, each once: what arrives between two pages moves a row onto both. */
export const joinPages = <Row>(pages: Row[][], idField: keyof Row) => [
  ...new Map(pages.flat().map((row) => [row[idField], row])).values(),
];

/** The `getNextPageParam` of a list that is read by offset, and ends with a page that isn't full. */
export const nextOffset = (pageSize: number) => (lastPage: unknown[], pages: unknown[][]) =>
  lastPage.length < pageSize ? undefined : pages.length * pageSize;
