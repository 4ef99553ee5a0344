import { createContext, use, useEffect, useEffectEvent } from 'react';

type CloseHandler = () => void;

/** The parts of the editor that take the system's back action, the one opened last first. */
interface EditorCloseRegistry {
  register: (handler: CloseHandler) => () => void;
  requestClose: (fallback: CloseHandler) => void;
}

export function createCloseRegistry(): EditorCloseRegistry {
  let handlers: CloseHandler[] = [];
  return {
    register(handler) {
      handlers = [...handlers, handler];
      return () => {
        handlers = handlers.filter((other) => other !== handler);
      };
    },
    requestClose: (fallback) => (handlers.at(-1) ?? fallback)(),
  };
}

export const CloseRegistryContext = createContext<EditorCloseRegistry | null>(null);

/** While enabled, the system's back action runs the handler instead of leaving the editor. */
export function useEditorFrameClose(enabled: boolean, handler: CloseHandler) {
  const registry = use(CloseRegistryContext);
  const close = useEffectEvent(handler);
  useEffect(() => {
    if (enabled) return registry?.register(() => close());
  }, [enabled, registry]);
}
