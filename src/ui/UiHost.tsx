import { StatusBar } from 'expo-status-bar';
import './parts/layer-history';
import { usePageLook } from './parts/page-look';
import { darkColors, useColors } from './theme';
import { ToastHost } from './toast';

/** Status bar, page colours and toasts: rendered once, by the root layout, after the screens. */
export function UiHost() {
  const colors = useColors();
  usePageLook(colors);
  return (
    <>
      <StatusBar style={colors === darkColors ? 'light' : 'dark'} />
      <ToastHost />
    </>
  );
}
