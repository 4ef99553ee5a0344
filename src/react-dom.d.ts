// All that the app takes from the browser's renderer.
declare module 'react-dom' {
  export function createPortal(children: React.ReactNode, container: Element): React.ReactPortal;
}
