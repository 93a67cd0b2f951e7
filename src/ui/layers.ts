import { useEffect, useEffectEvent } from 'react';
import { setLayerCount } from './layer-history';

type Close = () => void;

// What lies over the screen (sheets, dialogs, the photo viewer), the top one last.
const layers: Close[] = [];

function addLayer(close: Close) {
  layers.push(close);
  setLayerCount(layers.length, closeTopLayer);
  return () => {
    layers.splice(layers.indexOf(close), 1);
    setLayerCount(layers.length, closeTopLayer);
  };
}

/** Closes what was opened last: for Escape and the phone's back button. */
export function closeTopLayer() {
  layers.at(-1)?.();
}

/**
 * While `visible`, the caller is the top layer: the browser's back calls `handler` and stays on the
 * screen. Every layer calls this, and gives its `Modal` `closeTopLayer` as `onRequestClose`.
 */
export function useCloseOnBrowserBack(visible: boolean, handler: Close) {
  const close = useEffectEvent(handler);
  useEffect(() => {
    if (visible) return addLayer(() => close());
  }, [visible]);
}
