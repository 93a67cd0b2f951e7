import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { formatDateTime } from '#/ui/dates';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { EmptyState } from '#/ui/states';
import type { PillTone } from '../kit/dashboard-kit';
import { DetailScreen } from '../kit/WithRight';
import { TIER_ORDER } from '../settings/limit-rules';
import { AdminEntityDetail } from './AdminEntityDetail';
import { accountDetailQuery, pageDetailQuery } from './entities';

const STATUS_TONES: Partial<Record<string, PillTone>> = {
  ACTIVE: 'success',
  ONBOARDING: 'warning',
  SUSPENDED: 'danger',
  BANNED: 'danger',
  DELETED: 'danger',
  VERIFIED: 'success',
  PENDING: 'warning',
};

/** The stored codes themselves, as staff speak of them. */
const badgesOf = (status: string, tier: string) => [
  { label: status, tone: STATUS_TONES[status] ?? 'neutral' },
  { label: tier, tone: tier === 'FREE' ? ('neutral' as const) : ('primary' as const) },
];

export function AdminAccountDetailScreen() {
  const { t, i18n } = useTranslation('admin');
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(accountDetailQuery(id));
  return (
    <DetailScreen
      permission="PERM-PEOPLE"
      title={t('accountDetail.title')}
      onBack={() => goBackOr('/(admin)/accounts/search')}
    >
      <Loaded query={query}>
        {(account) =>
          account ? (
            <AdminEntityDetail
              key={id}
              entity={{ type: 'account', id }}
              title={account.profile?.display_name ?? t('accountDetail.title')}
              subtitle={account.profile ? `@${account.profile.handle}` : undefined}
              avatarUri={account.avatarUri}
              badges={badgesOf(account.status, account.subscription_tier)}
              fields={[
                { label: t('accountDetail.phone'), value: account.phone },
                { label: t('accountDetail.declaredPhone'), value: account.declared_phone },
                { label: t('accountDetail.email'), value: account.email },
                {
                  label: t('accountDetail.createdAt'),
                  value: formatDateTime(account.created_at, i18n.language),
                },
              ]}
              name={account.profile?.display_name ?? id}
              isStaff={account.isStaff}
              isSuspended={account.status === 'SUSPENDED' || account.status === 'BANNED'}
              sanctionId={account.sanctionId}
              isDeleted={account.status === 'DELETED' || !!account.deleted_at}
              tier={account.subscription_tier}
              tiers={TIER_ORDER.PROFILE}
              history={account.history}
            />
          ) : (
            <EmptyState icon="person-outline" title={t('accountDetail.notFound')} />
          )
        }
      </Loaded>
    </DetailScreen>
  );
}

export function AdminPageDetailScreen() {
  const { t, i18n } = useTranslation('admin');
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(pageDetailQuery(id));
  return (
    <DetailScreen
      permission="PERM-PEOPLE"
      title={t('pageDetail.title')}
      onBack={() => goBackOr('/(admin)/pages/search')}
    >
      <Loaded query={query}>
        {(page) =>
          page ? (
            <AdminEntityDetail
              key={id}
              entity={{ type: 'page', id }}
              title={page.name}
              subtitle={`@${page.handle}`}
              avatarUri={page.avatar_url}
              badges={badgesOf(
                page.deleted_at ? 'DELETED' : page.verification_status,
                page.subscription_tier,
              )}
              fields={[
                { label: t('pageDetail.category'), value: page.category },
                { label: t('pageDetail.ownerName'), value: page.owner?.display_name },
                {
                  label: t('pageDetail.ownerHandle'),
                  value: page.owner && `@${page.owner.handle}`,
                },
                { label: t('pageDetail.ownerAccountId'), value: page.owner_account_id },
                {
                  label: t('pageDetail.createdAt'),
                  value: formatDateTime(page.created_at, i18n.language),
                },
              ]}
              name={page.name}
              isSuspended={page.verification_status === 'SUSPENDED'}
              sanctionId={page.sanctionId}
              isDeleted={!!page.deleted_at}
              tier={page.subscription_tier}
              tiers={TIER_ORDER.PAGE}
              history={page.history}
            />
          ) : (
            <EmptyState icon="storefront-outline" title={t('pageDetail.notFound')} />
          )
        }
      </Loaded>
    </DetailScreen>
  );
}
