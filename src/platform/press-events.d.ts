/**
 * Types the inner hook of react-native-web whose handlers `Pressable` wraps.
 */
declare module 'react-native-web/dist/modules/usePressEvents' {
  type Answer = (event: unknown) => void;
  export default function usePressEvents(
    element: null,
    config: object,
  ): { onContextMenu: Answer; onKeyDown: Answer };
}
