import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { type PageLimits, pageLimitNotice } from '../page-limit';

/** Says that no further Page is included in the plan. */
export function PageLimitWords({ limits }: { limits?: PageLimits }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  return (
    <View style={styles.words}>
      <Icon name="albums-outline" size={48} color={colors.primary} />
      <Txt heading={2} size="lg" weight="semibold" center>
        {t('createPage.limitReachedTitle')}
      </Txt>
      <Txt color="textSecondary" center>
        {limits
          ? t(`createPage.${pageLimitNotice(limits).bodyKey}`, {
              count: limits.page_limit,
              premiumLimit: limits.premium_page_limit,
            })
          : t('createPage.limitReachedBodyUnknown')}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({ words: { alignItems: 'center', gap: spacing.sm } });
