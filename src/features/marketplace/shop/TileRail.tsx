import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { RailArrowOverlay, useHorizontalRail } from '#/ui/rail';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';

/** Tiles in a row that scrolls sideways to the edges of the screen. */
export function TileRail({ title, children }: { title: string; children: ReactNode }) {
  const { t } = useTranslation('beauty');
  const { railProps, arrows } = useHorizontalRail();
  return (
    <View style={styles.section}>
      <Txt heading={2} weight="semibold">
        {title}
      </Txt>
      <View style={styles.rail}>
        <ScrollView {...railProps} contentContainerStyle={styles.tiles}>
          {children}
        </ScrollView>
        <RailArrowOverlay
          {...arrows}
          previousLabel={t('shopHome.railPreviousLabel')}
          nextLabel={t('shopHome.railNextLabel')}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  rail: { marginHorizontal: -spacing.md },
  tiles: { gap: spacing.sm, paddingHorizontal: spacing.md },
});
