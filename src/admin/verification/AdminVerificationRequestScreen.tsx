/*
 * Shows one verification request to staff, from the subject and its owner down to the evidence and
 * the decisions. The id in the route picks the review, and the loaded review is spread whole into
 * the cards, each taking the parts it needs. An update of the row refetches the review, and its
 * new status reaches `Actions`, which then offers other decisions. Evidence and provider documents
 * are not part of that load; their own cards ask for them with the request's id.
 */
import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useRealtimeRefresh } from '#/core/realtime';
import { requiresManualEvidence } from '#/features/verification/levels';
import { Avatar } from '#/ui/Avatar';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { Pill } from '../kit/dashboard-kit';
import { DetailScreen } from '../kit/WithRight';
import { Actions } from './Actions';
import { EvidenceCard } from './EvidenceCard';
import { ProviderBlock } from './ProviderBlock';
import { type IdentityVerificationReview, reviewQuery, STATUS_TONES } from './requests';
import { LevelsCard, OwnerCard, RequestCard, SubjectCard } from './review-cards';

export function AdminVerificationRequestScreen() {
  const { t } = useTranslation('admin');
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(reviewQuery(id));
  // Listens only once a review has loaded, so an id that finds nothing opens no subscription to a
  // table. The filter keeps updates of other requests from causing a refetch here.
  useRealtimeRefresh(
    'admin-verification-request',
    query.data
      ? [{ table: 'identity_verification_requests', event: 'UPDATE', filter: `id=eq.${id}` }]
      : [],
    () => void query.refetch(),
  );
  return (
    <DetailScreen
      permission="PERM-IDENTITY"
      title={t('verificationRequest.title')}
      onBack={() => goBackOr('/(admin)/verification/queue')}
    >
      <Loaded query={query}>
        {(review) =>
          review ? (
            // What was opened and typed belongs to this request alone.
            <Review key={id} id={id} review={review} />
          ) : (
            <EmptyState icon="shield-outline" title={t('verificationRequest.notFound')} />
          )
        }
      </Loaded>
    </DetailScreen>
  );
}

/**
 * The level decides which proof is shown, and it is one or the other: files handed in by hand
 * where `requiresManualEvidence` holds, otherwise the findings of the outside service. The
 * decisions come last, below all that they rest on.
 */
function Review({ id, review }: { id: string; review: IdentityVerificationReview }) {
  // `kind` tells a Page from an account; only a Page has a card of levels.
  const { kind, request } = review;
  return (
    <>
      <Hero {...review} />
      <SubjectCard {...review} />
      <OwnerCard {...review} />
      {kind === 'PAGE' && <LevelsCard {...review} />}
      <RequestCard {...review} />
      {requiresManualEvidence(request.level) ? (
        <EvidenceCard requestId={id} />
      ) : (
        <ProviderBlock requestId={id} request={request} />
      )}
      <Actions id={id} status={request.status} />
    </>
  );
}

/**
 * A Page at level 2 gets three pills, for kind, level and status; an account gets only the first
 * and the last. Without a name, the heading shows the translated fallback while the avatar gets an
 * empty string, and without a handle that line is left out.
 */
function Hero({ kind, request: { level, status }, subject }: IdentityVerificationReview) {
  // Has no key prefix, unlike the queue, because the texts come from both `verificationQueue` and
  // `verificationRequest`.
  const { t } = useTranslation('admin');
  return (
    <>
      <View style={styles.hero}>
        <Avatar size={64} uri={subject.avatarUrl} name={subject.name ?? ''} seed={subject.id} />
        <View style={styles.names}>
          <Txt heading={2} size="xl" weight="bold" numberOfLines={2}>
            {subject.name ?? t('verificationQueue.unknownName')}
          </Txt>
          {subject.handle && <Txt color="textSecondary">{`@${subject.handle}`}</Txt>}
        </View>
      </View>
      <View style={styles.pills}>
        <Pill
          label={t(`verificationRequest.${kind === 'PAGE' ? 'kindPage' : 'kindAccount'}`)}
          tone="primary"
        />
        {kind === 'PAGE' && (
          <Pill label={t('verificationRequest.levelChip', { level })} tone="info" />
        )}
        <Pill label={t(`verificationRequest.statusValue.${status}`)} tone={STATUS_TONES[status]} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  hero: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  names: { flex: 1 },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs },
});
