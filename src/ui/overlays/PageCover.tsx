import { createContext, use, useLayoutEffect, useState, type ReactNode } from 'react';

const CoverContext = createContext<(cover: ReactNode) => void>(() => {});

/** A page of the stack, with room for a `PageCover` above all that it shows. */
export function CoverablePage({ children }: { children: ReactNode }) {
  const [cover, setCover] = useState<ReactNode>(null);
  return (
    <CoverContext value={setCover}>
      {children}
      {cover}
    </CoverContext>
  );
}

/** Draws its children over the whole page that it is a part of. The system's pickers lie above both. */
export function PageCover({ children }: { children: ReactNode }) {
  const setCover = use(CoverContext);
  useLayoutEffect(() => setCover(children), [setCover, children]);
  useLayoutEffect(() => () => setCover(null), [setCover]);
  return null;
}
