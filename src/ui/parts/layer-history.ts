/** The phone's back button reaches a layer through its `Modal`; only a browser has a history. */
export function setLayerCount(_count: number, _closeTop: () => void) {}
