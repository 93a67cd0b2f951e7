import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useAccountId } from '#/core/session';
import { Button } from '#/ui/Button';
import { CenteredCard } from '#/ui/CenteredCard';
import { spacing } from '#/ui/tokens';
import { isCatalogTeam } from '../manage-access';
import { type ManagedPage, pageLimitsQuery } from '../managed-pages';
import { pageHasShopFeatures } from '../page-categories';
import { pageLimitNotice } from '../page-limit';
import { openProfilePlans } from '../plans';
import { PageLimitWords } from './PageLimitWords';

/** Says why a Page is hidden, and offers the plan that would show it. */
export function PageLimitCard({
  page,
  onClose,
}: {
  page: ManagedPage | null;
  onClose: () => void;
}) {
  const { t } = useTranslation(['pages', 'common']);
  const accountId = useAccountId();
  const { data: limits } = useQuery(pageLimitsQuery(accountId));
  const seePlans = () => {
    onClose();
    openProfilePlans();
  };
  const seeReservations = (id: string) => {
    onClose();
    router.push({ pathname: '/(app)/page/[id]/reservations', params: { id } });
  };
  return (
    <CenteredCard
      visible={page !== null}
      onClose={onClose}
      label={t('createPage.limitReachedTitle')}
    >
      <PageLimitWords limits={limits} />
      <View style={styles.actions}>
        <Button compact kind="ghost" title={t('common:close')} onPress={onClose} />
        {/* What was ordered before is still to be delivered. */}
        {page && pageHasShopFeatures(page.category) && isCatalogTeam(page.role) && (
          <Button
            compact
            kind="ghost"
            title={t('manage.reservationsRow')}
            onPress={() => seeReservations(page.id)}
          />
        )}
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
