import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Layer, type LayerProps } from './Layer';

/** A panel that comes in from the left: a list of places to go to, where there is no room for it. */
export function Drawer({ children, ...layer }: LayerProps) {
  const { top, bottom } = useSafeAreaInsets();
  return (
    <Layer {...layer} placement="left" panelStyle={styles.drawer}>
      <View style={[styles.fill, { paddingTop: top, paddingBottom: bottom }]}>{children}</View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  drawer: { width: '82%', maxWidth: 340 },
  fill: { flex: 1 },
});
