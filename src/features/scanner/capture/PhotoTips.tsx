import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { CenteredCard } from '#/ui/CenteredCard';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { PHOTO_TIPS, type PhotoKind } from './photo-guidance';

export function PhotoTipList({ kind }: { kind: PhotoKind }) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  return (
    <View style={styles.list}>
      {PHOTO_TIPS[kind].map((tip) => (
        <View key={tip} style={styles.tip}>
          <Icon name="checkmark-circle" size={iconSize.md} color={colors.success} />
          <Txt size="sm" style={styles.fill}>
            {t(`photoTips.${tip}`)}
          </Txt>
        </View>
      ))}
    </View>
  );
}

/** Asks, before a scan is paid or run, whether its photos are good enough: it counts in any case. */
export function PhotoTipsCard({
  kind,
  visible,
  onCancel,
  onConfirm,
}: {
  kind: PhotoKind;
  visible: boolean;
  onCancel: () => void;
  onConfirm: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  return (
    <CenteredCard visible={visible} onClose={onCancel} label={t('photoTips.title')}>
      <View style={styles.title}>
        <Icon name="sunny-outline" size={iconSize.lg} color={colors.warning} />
        <Txt heading={2} size="lg" weight="semibold" style={styles.fill}>
          {t('photoTips.title')}
        </Txt>
      </View>
      <Txt size="sm">{t(`photoTips.${kind}.intro`)}</Txt>
      <PhotoTipList kind={kind} />
      <Txt size="sm" color="textSecondary">
        {t('photoTips.warning')}
      </Txt>
      <View style={styles.buttons}>
        <Button title={t('photoTips.confirm')} onPress={onConfirm} />
        <Button kind="ghost" title={t('photoTips.cancel')} onPress={onCancel} />
      </View>
    </CenteredCard>
  );
}

const styles = StyleSheet.create({
  list: { gap: spacing.sm },
  tip: { flexDirection: 'row', gap: spacing.sm },
  title: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  fill: { flex: 1 },
  buttons: { gap: spacing.xs },
});
