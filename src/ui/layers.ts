import { useEffect, useEffectEvent } from 'react';
import type { ModalProps } from 'react-native';
import { ignoreLateTaps } from '#/platform/late-taps';
import { setLayerCount } from './parts/layer-history';

type Close = () => void;

// What lies over the screen (sheets, dialogs, the photo viewer), the top one last.
const layers: Close[] = [];

function addLayer(close: Close) {
  // A finger that opened it by a long press may still lie on what it shows now.
  ignoreLateTaps();
  layers.push(close);
  setLayerCount(layers.length, closeTopLayer);
  return () => {
    layers.splice(layers.indexOf(close), 1);
    setLayerCount(layers.length, closeTopLayer);
  };
}

/** Closes the top layer: for Escape and the phone's back button. */
export function closeTopLayer() {
  layers.at(-1)?.();
}

/** Closes all that lies over the screen, so that a screen opened from outside the app doesn't come up beneath. */
export function closeLayers() {
  for (const close of layers.toReversed()) close();
}

/**
 * While `visible`, the caller is the top layer: the browser's back calls `handler` and stays on the
 * screen. Every layer calls this, and gives its `Modal` the properties of `layerModal`.
 */
export function useCloseOnBrowserBack(visible: boolean, handler: Close) {
  const close = useEffectEvent(handler);
  useEffect(() => {
    if (visible) return addLayer(() => close());
  }, [visible]);
}

/** Properties for the `Modal` of a layer, which animates itself. */
export const layerModal = {
  transparent: true,
  visible: true,
  animationType: 'none',
  statusBarTranslucent: true,
  navigationBarTranslucent: true,
  onRequestClose: closeTopLayer,
} satisfies ModalProps;
