/** On phones the editor's window reports the back action itself. */
export function useBrowserBack(_enabled: boolean, _onBack: () => void) {}
