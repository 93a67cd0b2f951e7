import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useAccountId } from '#/core/session';
import { Button } from '#/ui/Button';
import { CenteredCard } from '#/ui/CenteredCard';
import { spacing } from '#/ui/tokens';
import { pageLimitsQuery } from '../managed-pages';
import { pageLimitNotice } from '../page-limit';
import { openProfilePlans } from '../plans';
import { PageLimitWords } from './PageLimitWords';

/** Says why a Page is hidden, and offers the plan that would show it. */
export function PageLimitCard({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { t } = useTranslation(['pages', 'common']);
  const accountId = useAccountId();
  const { data: limits } = useQuery(pageLimitsQuery(accountId));
  const seePlans = () => {
    onClose();
    openProfilePlans();
  };
  return (
    <CenteredCard visible={visible} onClose={onClose} label={t('createPage.limitReachedTitle')}>
      <PageLimitWords limits={limits} />
      <View style={styles.actions}>
        <Button compact kind="ghost" title={t('common:close')} onPress={onClose} />
        {limits && pageLimitNotice(limits).canUpgrade && (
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
  actions: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    columnGap: spacing.lg,
  },
});
