/*
 * Draws a highlighted card for a scan result that was opened by a share: a title with a lock, the
 * dates of the scan and of the end of access, a line when the photos were left out, and a closing
 * note. It holds no state and loads nothing; what varies comes from `shared`, the theme and the
 * current language.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { formatDateTime } from '#/ui/dates';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import type { SharedScanResult } from '../shared-scan';

/** Tells a Page that the result belongs to somebody, and how long it may see it. */
export function SharedResultBanner({ shared }: { shared: SharedScanResult }) {
  const colors = useColors();
  // The dates are formatted outside the translation, so `i18n.language` is needed to give them the
  // language of the sentence they are put into.
  const { t, i18n } = useTranslation('scanner');
  return (
    <Card highlighted>
      <View style={styles.title}>
        <Icon name="lock-closed" size={iconSize.sm} color={colors.primary} />
        <Txt weight="semibold" color="primary" style={styles.fill}>
          {t('proSpace.banner.title')}
        </Txt>
      </View>
      <Txt size="sm">
        {t('proSpace.banner.scannedOn', {
          date: formatDateTime(shared.scannedAt, i18n.language, 'shortDate'),
          expires: formatDateTime(shared.expiresAt, i18n.language, 'short'),
        })}
      </Txt>
      {!shared.photosIncluded && <Txt size="sm">{t('proSpace.banner.noPhotos')}</Txt>}
      <Txt size="sm" color="textSecondary">
        {t('proSpace.banner.confidential')}
      </Txt>
    </Card>
  );
}

const styles = StyleSheet.create({
  title: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  fill: { flex: 1 },
});
