type InFrontProps = { isOpen: boolean; onBack: () => void };

/** A phone keeps its focus and its way back to the window in front by itself. */
export const InFront = (_: InFrontProps) => null;

export const useBrowserBack = (_isTaken: boolean, _onBack: () => void) => {};
