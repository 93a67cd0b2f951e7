import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { SCAN_QUALITIES, type ScanQuality } from '../requests';
import type { ScanTerms } from './scan-billing';

/** Chooses how thorough the analysis is; shows what each level costs. */
export function QualityTiles({
  chosen,
  onChoose,
  termsOf,
  disabled,
}: {
  chosen: ScanQuality;
  onChoose: (quality: ScanQuality) => void;
  termsOf: (quality: ScanQuality) => ScanTerms | null;
  disabled: boolean;
}) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  return (
    <View role="radiogroup" aria-label={t('credits.qualityLabel')} style={styles.group}>
      <Txt weight="semibold">{t('credits.qualityLabel')}</Txt>
      <View style={styles.tiles}>
        {SCAN_QUALITIES.map((quality) => {
          const isChosen = quality === chosen;
          const title = t(`credits.quality.${quality}.title`);
          const subtitle = t(`credits.quality.${quality}.subtitle`);
          return (
            <Tap
              key={quality}
              role="radio"
              aria-label={title}
              accessibilityHint={subtitle}
              aria-checked={isChosen}
              disabled={disabled}
              onPress={() => onChoose(quality)}
              style={[
                styles.tile,
                { borderColor: colors.border, backgroundColor: colors.surface },
                isChosen && { borderColor: colors.primary, backgroundColor: colors.primaryTint },
                disabled && styles.disabled,
              ]}
            >
              <Txt weight="bold" color={isChosen ? 'primary' : 'textPrimary'}>
                {title}
              </Txt>
              <Txt size="xs" color={isChosen ? 'primary' : 'textSecondary'} style={styles.subtitle}>
                {subtitle}
              </Txt>
              <Cost terms={termsOf(quality)} />
            </Tap>
          );
        })}
      </View>
    </View>
  );
}

function Cost({ terms }: { terms: ScanTerms | null }) {
  const { t } = useTranslation('scanner');
  if (!terms || terms.cost === null) return null;
  const { cost, unitPrice, pass, balance, canAfford } = terms;
  const isSoldSingly = balance !== null && !canAfford && !pass && unitPrice !== null;
  return (
    <View>
      <Txt size="sm" weight="semibold">
        {t('credits.qualityCost', { count: cost })}
      </Txt>
      {isSoldSingly && (
        <Txt size="xs" color="textSecondary">
          {t('payPerUse.tilePrice', { amount: unitPrice })}
        </Txt>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: spacing.sm },
  tiles: { flexDirection: 'row', gap: spacing.sm },
  tile: {
    flex: 1,
    gap: spacing.xs,
    paddingVertical: 12,
    // On the narrowest phones "économique" needs all of the width.
    paddingHorizontal: spacing.sm,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  subtitle: { flexGrow: 1 },
  disabled: { opacity: 0.45 },
});
