import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSessionStore } from '#/core/session';
import { Button } from '#/ui/Button';
import { CenteredCard } from '#/ui/CenteredCard';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { pageLimitsQuery } from '../managed-pages';
import { pageLimitNotice } from '../page-limit';

/** Says why a Page is hidden, and offers the plan that would show it. */
export function PageLimitCard({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const colors = useColors();
  const { t } = useTranslation(['pages', 'common']);
  const accountId = useSessionStore((state) => state.session?.user.id);
  const { data: limits } = useQuery(pageLimitsQuery(accountId));
  const notice = limits && pageLimitNotice(limits);
  const seePlans = () => {
    onClose();
    const params = { for: 'profile', reason: 'page_limit' };
    router.push({ pathname: '/(app)/(billing)/plans', params });
  };
  return (
    <CenteredCard visible={visible} onClose={onClose} label={t('createPage.limitReachedTitle')}>
      <View style={styles.words}>
        <Icon name="albums-outline" size={48} color={colors.primary} />
        <Txt heading={2} size="lg" weight="semibold" center>
          {t('createPage.limitReachedTitle')}
        </Txt>
        <Txt color="textSecondary" center>
          {notice
            ? t(`createPage.${notice.bodyKey}`, {
                count: limits.page_limit ?? 0,
                premiumLimit: limits.premium_page_limit ?? 0,
              })
            : t('createPage.limitReachedBodyUnknown')}
        </Txt>
      </View>
      <View style={styles.actions}>
        <Button compact kind="ghost" title={t('common:close')} onPress={onClose} />
        {notice?.canUpgrade && (
          <Button
            compact
            kind="ghost"
            title={t('createPage.upgradeToPremiumCta')}
            onPress={seePlans}
          />
        )}
      </View>
    </CenteredCard>
  );
}

const styles = StyleSheet.create({
  words: { alignItems: 'center', gap: spacing.sm },
  actions: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    columnGap: spacing.lg,
  },
});
