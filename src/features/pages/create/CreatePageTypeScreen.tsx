import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useAccountId } from '#/core/session';
import { Button } from '#/ui/Button';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { LoadingState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { PageLimitWords } from '../components/PageLimitWords';
import { pageLimitsQuery } from '../managed-pages';
import { PAGE_ICONS, PAGE_KINDS, type PageCategory, type PageKind } from '../page-categories';
import { pageLimitNotice } from '../page-limit';
import { openProfilePlans } from '../plans';
import { ChoiceRow } from './ChoiceRow';

const goBack = () => goBackOr('/(app)/(me)/switch-profile');

export const openDetails = (category: PageCategory) =>
  router.push({ pathname: '/(app)/(create)/page/details', params: { category } });

/** The first step to a new Page: which kind of Page it will be. */
export function CreatePageTypeScreen() {
  const { t } = useTranslation(['pages', 'common']);
  const accountId = useAccountId();
  const { data: limits, isPending } = useQuery(pageLimitsQuery(accountId));
  if (isPending) {
    return (
      <Screen onBack={goBack}>
        <LoadingState />
      </Screen>
    );
  }
  // If the limits can't be read, creating the Page checks them.
  if (limits && limits.used_count >= limits.page_limit) {
    return (
      <Screen>
        <View style={styles.limit}>
          <PageLimitWords limits={limits} />
          {pageLimitNotice(limits).canUpgrade && (
            <Button
              icon="star"
              title={t('createPage.upgradeToPremiumCta')}
              onPress={openProfilePlans}
            />
          )}
          <Button kind="ghost" title={t('common:back')} onPress={goBack} />
        </View>
      </Screen>
    );
  }
  const choose = (kind: PageKind) => {
    const categories = PAGE_KINDS[kind];
    if (categories.length === 1) openDetails(categories[0]);
    else router.push('/(app)/(create)/page/professional-category');
  };
  return (
    <Screen title={t('createPage.typeTitle')} onBack={goBack}>
      <Txt color="textSecondary">{t('createPage.typeHint')}</Txt>
      {(Object.keys(PAGE_KINDS) as PageKind[]).map((kind) => (
        <ChoiceRow
          key={kind}
          icon={PAGE_ICONS[kind]}
          title={t(`createPage.types.${kind}`)}
          text={t(`createPage.types.${kind}_DESC`)}
          onPress={() => choose(kind)}
        />
      ))}
    </Screen>
  );
}

const styles = StyleSheet.create({
  limit: { flexGrow: 1, justifyContent: 'center', gap: spacing.md },
});
