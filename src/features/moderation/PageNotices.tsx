import { useQuery } from '@tanstack/react-query';
import { router, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { useIdentityStore } from '#/core/actor';
import { pageRoute } from '#/core/author-route';
import { allowBlockedScreenExit, useBlockBackNavigation } from '#/core/block-back';
import { useAccountId } from '#/core/session';
import { pageLimitsQuery } from '#/features/pages/managed-pages';
import { pageQuery } from '#/features/pages/page';
import { pageHasShopFeatures } from '#/features/pages/page-categories';
import { pageLimitNotice } from '#/features/pages/page-limit';
import { Button } from '#/ui/Button';
import { goBackOr, useMoveOn } from '#/ui/navigation';
import { ClosingSanction } from './ClosingSanction';
import { NoticeCard } from './NoticeCard';

type Params = { pageId?: string; pageName?: string };

/** Of the address, or else of the Page that the person acts as. */
function usePageName() {
  const active = useIdentityStore((state) => state.active);
  const { pageName } = useLocalSearchParams<Params>();
  return pageName ?? (active.type === 'PAGE' ? active.pageName : null);
}

function usePageId() {
  const active = useIdentityStore((state) => state.active);
  const { pageId } = useLocalSearchParams<Params>();
  return pageId ?? (active.type === 'PAGE' ? active.pageId : null);
}

/** Shown while the person acts as a Page that moderation suspended. */
export function PageSuspendedScreen() {
  const { t } = useTranslation('pages');
  const name = usePageName();
  const pageId = usePageId();
  useBlockBackNavigation();
  return (
    <NoticeCard
      icon="warning-outline"
      tone="danger"
      title={t('pageSuspended.title')}
      name={name}
      text={t('pageSuspended.explanation')}
    >
      {pageId && (
        <ClosingSanction
          of={{ page_id: pageId }}
          type="SUSPEND"
          untilText={(date) => t('pageSuspended.until', { date })}
          appealTitle={t('pageSuspended.appealButton')}
        />
      )}
      <SwitchButton />
    </NoticeCard>
  );
}

/** Shown while the person acts as a Page that its owner's plan no longer covers. */
export function PageQuotaHiddenScreen() {
  const { t } = useTranslation('pages');
  const name = usePageName();
  const id = usePageId();
  useBlockBackNavigation();
  return (
    <NoticeCard
      icon="albums-outline"
      tone="warning"
      title={t('pageQuotaHidden.title')}
      name={name}
      text={t('pageQuotaHidden.explanation')}
    >
      <UpgradeButton />
      {id && <ReservationsButton pageId={id} />}
      <SwitchButton />
    </NoticeCard>
  );
}

/** Shown in place of a shop whose Page moderation suspended. */
export function ShopSuspendedScreen() {
  const { t } = useTranslation(['pages', 'common']);
  const { pageId, pageName } = useLocalSearchParams<Params>();
  const moveOn = useMoveOn();
  return (
    <NoticeCard
      icon="storefront-outline"
      tone="danger"
      title={t('shopSuspended.title')}
      name={pageName}
      text={t('shopSuspended.explanation')}
    >
      {pageId && (
        <Button
          title={t('shopSuspended.viewPageButton')}
          onPress={() => moveOn(pageRoute(pageId))}
        />
      )}
      <Button kind="ghost" title={t('common:back')} onPress={() => goBackOr('/(app)/(feed)')} />
    </NoticeCard>
  );
}

/** Only where a plan would show the Page again. */
function UpgradeButton() {
  const { t } = useTranslation('pages');
  const accountId = useAccountId();
  const { data: limits } = useQuery(pageLimitsQuery(accountId));
  if (!limits || !pageLimitNotice(limits).canUpgrade) return null;
  const seePlans = () => {
    allowBlockedScreenExit();
    const params = { for: 'profile', reason: 'page_limit' };
    router.replace({ pathname: '/(app)/(billing)/plans', params });
  };
  return <Button icon="star" title={t('createPage.upgradeToPremiumCta')} onPress={seePlans} />;
}

/** Orders that came before a shop was hidden are still to be delivered. */
function ReservationsButton({ pageId }: { pageId: string }) {
  const { t } = useTranslation('pages');
  const { data: page } = useQuery(pageQuery(pageId));
  if (!pageHasShopFeatures(page?.category)) return null;
  const open = () => {
    allowBlockedScreenExit();
    router.replace({ pathname: '/(app)/page/[id]/reservations', params: { id: pageId } });
  };
  return <Button kind="secondary" title={t('manage.reservationsRow')} onPress={open} />;
}

function SwitchButton() {
  const { t } = useTranslation('pages');
  const switchIdentity = () => {
    allowBlockedScreenExit();
    router.replace('/(app)/(me)/switch-profile');
  };
  return (
    <Button kind="secondary" title={t('pageSuspended.switchButton')} onPress={switchIdentity} />
  );
}
