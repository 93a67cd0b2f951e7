/*
 * Looks up one Page or account by tab and id and lists the facts that tell staff whether it is the
 * right one. The reply is turned into rows of label and value inside `Loaded`; a missing phone,
 * country or date gets a text of its own instead of a gap.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { pageHasShopFeatures } from '#/features/pages/page-categories';
import { formatDateTime } from '#/ui/dates';
import { Loaded } from '#/ui/Loaded';
import { type TargetTab, targetDetailsQuery } from './broadcasts';
import { FactList } from './FactList';

/** Who the one recipient is, to be sure before something is sent. */
export function TargetDetails({ tab, id }: { tab: TargetTab; id: string }) {
  const { t, i18n } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  // Without a prefix, because the subscription labels lie outside `notificationBroadcast`.
  const { t: tAdmin } = useTranslation('admin');
  const query = useQuery(targetDetailsQuery(tab, id));
  const moment = (at: string | null) =>
    at ? formatDateTime(at, i18n.language, 'short') : t('targetDetails.never');
  return (
    <Loaded query={query}>
      {(target) => {
        // The query gives null when the lookup returns no row; there are no facts to list then.
        if (!target) return null;
        const isPage = tab === 'PAGES';
        // The two tabs are judged differently: a Page is well unless SUSPENDED, an account only if
        // ACTIVE. A third status therefore shows as 'success' on a Page and as 'danger' on an
        // account.
        const isWell = isPage ? target.status !== 'SUSPENDED' : target.status === 'ACTIVE';
        // Worked out for both tabs, but only Pages get the row that tells it.
        const hasShop = pageHasShopFeatures(target.category);
        // A status without a translation is shown as it came, through `defaultValue`. The casts to
        // 'ACTIVE' and 'FREE' only satisfy the typed text keys; at run time the real value picks
        // the text.
        return (
          <FactList
            facts={[
              { label: t('targetDetails.name'), value: target.name },
              { label: t('targetDetails.handle'), value: `@${target.handle}` },
              {
                label: t('targetDetails.phone'),
                value: target.phone ?? t('targetDetails.empty'),
              },
              {
                label: t('targetDetails.country'),
                value: target.country ?? t('targetDetails.empty'),
              },
              ...(isPage
                ? [
                    {
                      label: t('targetDetails.shop'),
                      value: t(hasShop ? 'targetDetails.shopYes' : 'targetDetails.shopNo'),
                      color: hasShop ? ('success' as const) : ('danger' as const),
                    },
                  ]
                : []),
              {
                label: t('targetDetails.status'),
                value: t(`targetStatus.${target.status as 'ACTIVE'}`, {
                  defaultValue: target.status,
                }),
                color: isWell ? 'success' : 'danger',
              },
              {
                label: t('targetDetails.subscription'),
                value: tAdmin(
                  `entityDetail.subscriptionTierLabels.${target.subscription_tier as 'FREE'}`,
                ),
              },
              { label: t('targetDetails.lastPost'), value: moment(target.last_post_at) },
              {
                label: t('targetDetails.lastInteraction'),
                value: moment(target.last_interaction_at),
              },
            ]}
          />
        );
      }}
    </Loaded>
  );
}
