import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { PAGE_VERIFICATION_LEVELS } from '#/features/verification/levels';
import { Avatar } from '#/ui/Avatar';
import { Card } from '#/ui/Card';
import { formatDateTime } from '#/ui/dates';
import { Icon, type IconName } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { ListRow, Pill, type PillTone, SectionHeader } from '../kit/dashboard-kit';
import { FieldList } from '../kit/FieldList';
import type { IdentityVerificationReview, VerificationStatus } from './requests';

/** The account or Page that wants its badge. */
export function SubjectCard({ kind, subject }: IdentityVerificationReview) {
  const { t, i18n } = useTranslation(['admin', 'pages']);
  const isPage = kind === 'PAGE';
  const badge = { VERIFIED: 'badgeYes', SUSPENDED: 'badgeSuspended' } as const;
  const fields = [
    isPage &&
      subject.category && {
        label: t('verificationRequest.fieldCategory'),
        value: t(`pages:createPage.categories.${subject.category}`),
      },
    {
      label: t('verificationRequest.fieldLocation'),
      value: [subject.city, subject.country].filter(Boolean).join(', '),
    },
    {
      label: t('verificationRequest.fieldSubscription'),
      value: t(`entityDetail.subscriptionTierLabels.${subject.subscriptionTier}`),
    },
    {
      label: t('verificationRequest.fieldBadge'),
      value: t(
        `verificationRequest.${badge[subject.verificationStatus as keyof typeof badge] ?? 'badgeNo'}`,
      ),
    },
    !isPage &&
      subject.accountStatus && {
        label: t('verificationRequest.fieldAccountStatus'),
        value: subject.accountStatus,
      },
    {
      label: t('verificationRequest.fieldCreatedOn'),
      value: formatDateTime(subject.createdAt, i18n.language),
    },
    { label: t('verificationRequest.fieldFollowers'), value: String(subject.followersCount) },
    { label: t('verificationRequest.fieldPosts'), value: String(subject.postsCount) },
    isPage && {
      label: t('verificationRequest.fieldProducts'),
      value: String(subject.productsCount ?? 0),
    },
  ].filter((field) => !!field);
  return (
    <Card>
      <SectionHeader title={t('verificationRequest.summaryTitle')} />
      <Txt color={subject.description ? undefined : 'textSecondary'}>
        {subject.description || t('verificationRequest.noDescription')}
      </Txt>
      <FieldList fields={fields} />
      <ListRow
        icon={isPage ? 'storefront-outline' : 'person-outline'}
        title={t(`verificationRequest.${isPage ? 'openEntityPage' : 'openEntityAccount'}`)}
        titleLines={2}
        onPress={() =>
          router.push({
            pathname: isPage ? '/(admin)/pages/[id]' : '/(admin)/accounts/[id]',
            params: { id: subject.id },
          })
        }
      />
    </Card>
  );
}

/** The registered person behind it. */
export function OwnerCard({ owner }: IdentityVerificationReview) {
  const { t } = useTranslation('admin', { keyPrefix: 'verificationRequest' });
  return (
    <Card>
      <SectionHeader title={t('ownerTitle')} />
      <Avatar
        size={40}
        uri={owner.avatarUrl}
        name={owner.displayName ?? ''}
        seed={owner.accountId}
      />
      <FieldList
        fields={[
          { label: t('fieldOwnerName'), value: owner.displayName },
          { label: t('fieldOwnerHandle'), value: owner.handle && `@${owner.handle}` },
          { label: t('fieldOwnerPhone'), value: owner.phone },
          { label: t('fieldOwnerDeclaredPhone'), value: owner.declaredPhoneAtSignup },
        ]}
      />
    </Card>
  );
}

const LEVEL_STATES = {
  NONE: { tone: 'neutral', icon: 'ellipse-outline' },
  VERIFIED: { tone: 'success', icon: 'shield-checkmark' },
  OPEN: { tone: 'warning', icon: 'time-outline' },
  REVOKED: { tone: 'danger', icon: 'remove-circle-outline' },
  REJECTED: { tone: 'danger', icon: 'close-circle-outline' },
} as const satisfies Record<string, { tone: PillTone; icon: IconName }>;

function levelState(status: VerificationStatus | undefined): keyof typeof LEVEL_STATES {
  if (!status) return 'NONE';
  if (status === 'APPROVED') return 'VERIFIED';
  return status === 'REVOKED' || status === 'REJECTED' ? status : 'OPEN';
}

/** How far a Page has come. */
export function LevelsCard({ history, request, requiredLevel }: IdentityVerificationReview) {
  const colors = useColors();
  const { t } = useTranslation('admin');
  return (
    <Card>
      <SectionHeader title={t('verificationRequest.levelsTitle')} />
      {PAGE_VERIFICATION_LEVELS.map((level) => {
        const state = levelState(history.find((one) => one.level === level)?.status);
        const { tone, icon } = LEVEL_STATES[state];
        const isThis = level === request.level;
        const notes = [
          level === requiredLevel && t('verificationRequest.levelRequired'),
          isThis && t('verificationRequest.thisRequest'),
        ].filter(Boolean);
        return (
          <View
            key={level}
            style={[styles.level, isThis && { backgroundColor: colors.primaryTint }]}
          >
            <Icon
              name={icon}
              size={iconSize.md}
              color={colors[tone === 'neutral' ? 'textSecondary' : tone]}
            />
            <View style={styles.fill}>
              <Txt weight="semibold">{t('verificationQueue.levelTitle', { level })}</Txt>
              {notes.length > 0 && (
                <Txt size="sm" color="textSecondary">
                  {notes.join(' · ')}
                </Txt>
              )}
            </View>
            <View>
              <Pill label={t(`verificationRequest.levelState.${state}`)} tone={tone} />
            </View>
          </View>
        );
      })}
    </Card>
  );
}

export function RequestCard({ request }: IdentityVerificationReview) {
  const { t, i18n } = useTranslation('admin', { keyPrefix: 'verificationRequest' });
  const date = (iso: string) => ({ date: formatDateTime(iso, i18n.language) });
  const { reviewedAt, rejectionReason, revokedAt, revocationReason } = request;
  const lines = [
    t('submittedOn', date(request.submittedAt)),
    reviewedAt && t('reviewedOn', date(reviewedAt)),
    rejectionReason && t('rejectionReason', { reason: rejectionReason }),
    revokedAt && t('revokedOn', date(revokedAt)),
    revocationReason && t('revocationReason', { reason: revocationReason }),
  ].filter((line) => !!line);
  return (
    <Card>
      <SectionHeader title={t('requestTitle')} />
      {request.declaredPhone && (
        <FieldList fields={[{ label: t('declaredPhone'), value: request.declaredPhone }]} />
      )}
      {lines.map((line) => (
        <Txt key={line}>{line}</Txt>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  level: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.sm,
    borderRadius: radius.md,
  },
  fill: { flex: 1 },
});
