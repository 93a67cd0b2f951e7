/*
 * Shows one verification level as a card: its text, the state of its request, and the control that
 * fits that state. `VerificationStep` chooses the parts from `latest` and `open`: a status line if
 * there is a request, the next step if the one open here is AUTHORIZED, and a request button if
 * the level is neither approved nor under way. `NextStep` then branches by level. No status is
 * kept here: the confirming and requesting calls invalidate the verification query, and new props
 * are expected to follow from that.
 */
import { router, useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon, type IconName } from '#/ui/Icon';
import { Tag } from '#/ui/Tag';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { IdentityEvidenceUpload } from './IdentityEvidenceUpload';
import {
  requiresDeclaredPhoneConfirmation,
  requiresManualEvidence,
  type VerificationLevel,
} from './levels';
import { StartCheck } from './StartCheck';
import {
  confirmDeclaredPhone,
  type IdentityVerificationRequest,
  requestVerification,
} from './verification';

/**
 * Has no APPROVED entry, because `Status` handles that one before it looks here. `satisfies`
 * checks the icon names but keeps the exact keys, so a further status without an icon shows up as
 * a type error in `Status`.
 */
const STATUS_ICONS = {
  PENDING: 'time-outline',
  AUTHORIZED: 'checkmark-circle-outline',
  IN_PROGRESS: 'sync-outline',
  REVIEW: 'eye-outline',
  REJECTED: 'close-circle-outline',
  REVOKED: 'remove-circle-outline',
} as const satisfies Record<string, IconName>;

interface Props {
  actor: ActiveActor;
  level: VerificationLevel;
  /** The newest request of this level. */
  latest: IdentityVerificationRequest | undefined;
  /** The one that is under way, of whichever level. */
  open: IdentityVerificationRequest | undefined;
  /**
   * Only adds the tag beside the title; it has no bearing on which control is shown.
   */
  earnsBadge: boolean;
  /** Without a paid plan nothing can be requested. */
  locked: boolean;
}

/** One level: what it proves, where it stands, and what its owner can do now. */
export function VerificationStep(props: Props) {
  const { actor, level, latest, open, earnsBadge } = props;
  const { t } = useTranslation('pages');
  const isApproved = latest?.status === 'APPROVED';
  // A request open at another level doesn't count here. With level 1 open, the card of level 2
  // gets undefined: it shows its own `latest`, no next step and, unless already approved, a
  // request button that `RequestControl` disables.
  const openHere = open?.level === level ? open : undefined;
  return (
    <Card>
      <View style={styles.title}>
        <Txt heading={2} weight="semibold">
          {t(`identityVerification.level_${level}`)}
        </Txt>
        {earnsBadge && <Tag small text={t('identityVerification.requiredForBadge')} />}
      </View>
      <Txt size="sm" color="textSecondary">
        {t(`identityVerification.level_${level}_desc`)}
      </Txt>
      {latest && <Status request={openHere ?? latest} />}
      {openHere?.status === 'AUTHORIZED' && <NextStep actor={actor} request={openHere} />}
      {!isApproved && !openHere && <RequestControl {...props} />}
    </Card>
  );
}

function Status({ request }: { request: IdentityVerificationRequest }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const { status } = request;
  // Both refusals share the danger colour and may show a reason. What is neither refused nor
  // approved is still moving and gets the primary colour.
  const isRefused = status === 'REJECTED' || status === 'REVOKED';
  const color = isRefused ? 'danger' : status === 'APPROVED' ? 'success' : 'primary';
  // Each refusal has its own column. Other statuses fall through to `rejection_reason` too, but
  // the text is drawn only for a refused request whose reason isn't empty.
  const reason = status === 'REVOKED' ? request.revocation_reason : request.rejection_reason;
  return (
    <View style={styles.status}>
      <Icon
        name={status === 'APPROVED' ? 'shield-checkmark' : STATUS_ICONS[status]}
        size={iconSize.md}
        color={colors[color]}
      />
      <View style={styles.words}>
        <Txt size="sm" weight="semibold" color={color}>
          {status === 'APPROVED'
            ? t('identityVerification.levelVerified')
            : t(`identityVerification.status.${status}`)}
        </Txt>
        {status === 'IN_PROGRESS' && (
          <Txt size="sm">{t('identityVerification.resultOnItsWay')}</Txt>
        )}
        {isRefused && reason && <Txt size="sm">{t('identityVerification.reason', { reason })}</Txt>}
      </View>
    </View>
  );
}

/** What the owner does once staff have authorised the request. */
function NextStep({
  actor,
  request,
}: {
  actor: ActiveActor;
  request: IdentityVerificationRequest;
}) {
  // Level 1 has to be caught first: it needs no manual evidence either, so the next test alone
  // would send it to `StartCheck`. That leaves level 2 for `StartCheck` and level 3 for the
  // upload.
  if (requiresDeclaredPhoneConfirmation(request.level)) return <ConfirmPhone actor={actor} />;
  if (!requiresManualEvidence(request.level)) return <StartCheck actor={actor} request={request} />;
  // For an ACCOUNT this yields `false`, which React draws as nothing. The test also narrows
  // `actor` to the PAGE kind, the one that `submitEvidence` accepts.
  return actor.kind === 'PAGE' && <IdentityEvidenceUpload requestId={request.id} actor={actor} />;
}

/**
 * The first button only navigates. The second sends no number, just the actor's page id, so the
 * server has to judge by the number it already holds.
 */
function ConfirmPhone({ actor }: { actor: ActiveActor }) {
  const { t } = useTranslation('pages');
  // The number is confirmed on another screen: whoever comes back from there has done what was asked.
  const confirm = useAction(() => confirmDeclaredPhone(actor), { about: useIsFocused() });
  return (
    <View style={styles.actions}>
      <Button
        kind="ghost"
        compact
        title={t('identityVerification.goToPhone')}
        onPress={() => router.push('/(app)/(me)/settings/account/change-phone')}
      />
      <ErrorTooltip message={confirm.error} />
      <Button
        title={t('identityVerification.confirmPhoneButton')}
        busy={confirm.busy}
        onPress={() => confirm.run()}
      />
    </View>
  );
}

/**
 * Drawn only when the level is neither approved nor open here, so a defined `open` belongs to
 * another level: the button is then disabled and a hint asks to finish that one first.
 */
function RequestControl({ actor, level, latest, open, locked }: Props) {
  const { t } = useTranslation('pages');
  // Refused for want of the level before, which may be proved meanwhile.
  const request = useAction(() => requestVerification(actor, level), { about: open?.id });
  // Stays below the hooks, which must run in the same order on every render, whether or not
  // `locked` changes in between.
  if (locked)
    return (
      <Tag
        small
        tone="neutral"
        icon="lock-closed-outline"
        text={t('identityVerification.premiumOnly')}
      />
    );
  // By what the props promise, a `latest` that gets this far was rejected or revoked, hence the
  // wording for asking again. The aria-label adds the level's name because several cards can carry
  // the same button text.
  const title = t(`identityVerification.${latest ? 'requestAgainButton' : 'requestButton'}`);
  return (
    <View style={styles.actions}>
      <Button
        kind="secondary"
        title={title}
        aria-label={`${title} — ${t(`identityVerification.level_${level}`)}`}
        disabled={Boolean(open)}
        busy={request.busy}
        onPress={() => request.run()}
      />
      <ErrorTooltip message={request.error} />
      {open && (
        <Txt size="xs" color="textSecondary" center>
          {t('identityVerification.finishCurrentHint')}
        </Txt>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  status: { flexDirection: 'row', gap: spacing.sm, marginTop: spacing.xs },
  words: { flex: 1, gap: 2 },
  actions: { gap: spacing.sm, marginTop: spacing.xs },
});
