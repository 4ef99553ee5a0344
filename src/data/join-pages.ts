/** The rows of all pages, each once: what arrives between two pages moves a row onto both. */
export const joinPages = <Row>(pages: Row[][], idField: keyof Row) => [
  ...new Map(pages.flat().map((row) => [row[idField], row])).values(),
];
