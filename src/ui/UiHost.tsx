import { StatusBar } from 'expo-status-bar';
import './layer-history';
import { usePageLook } from './page-look';
import { darkColors, useColors } from './theme';
import { ToastHost } from './toast';

/** What the look needs once for the whole app. The root layout holds it, after the screens. */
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
