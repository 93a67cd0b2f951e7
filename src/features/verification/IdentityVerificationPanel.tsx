/*
 * Loads the verification state of the acting identity, a person or a Page, and lays it out as a
 * summary with a badge line, followed by one `VerificationStep` per level. The kind of actor
 * decides the explanation, the list of levels and the column that realtime changes are filtered
 * on. The steps get what they need from this one query, and a change to the actor's requests
 * refetches it.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { type ActiveActor, actorId } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { useRealtimeRefresh } from '#/core/realtime';
import { Card } from '#/ui/Card';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { PAGE_VERIFICATION_LEVELS, PROFILE_VERIFICATION_LEVELS } from './levels';
import { VerificationStep } from './VerificationStep';
import { isOpen, verificationQuery } from './verification';

/** Where the acting identity stands with its verification, and its next step. */
export function IdentityVerificationPanel() {
  return <ForActor>{(actor) => <Verification actor={actor} />}</ForActor>;
}

function Verification({ actor }: { actor: ActiveActor }) {
  const { t } = useTranslation('pages');
  const query = useQuery(verificationQuery(actor));
  const isPage = actor.kind === 'PAGE';
  // Requests belong to a Page or to an account, each in its own column: a Page with id `p1` gives
  // `page_id=eq.p1`, a person with id `a1` gives `account_id=eq.a1`.
  const filter = `${isPage ? 'page_id' : 'account_id'}=eq.${actorId(actor)}`;
  useRealtimeRefresh(
    'identity-verification-panel',
    [{ table: 'identity_verification_requests', filter }],
    () => void query.refetch(),
  );

  // `find` takes the first match, so `latest` depends on the order in which the query returns the
  // requests. `open` is looked up across all levels and is the same for each step, so a step also
  // learns of a request open at another level. `earnsBadge` marks the level equal to
  // `requiredLevel`, and `locked` holds for all steps at once on the `FREE` tier.
  return (
    <Loaded query={query}>
      {({ requests, requiredLevel, hasBadge, subscription_tier }) => (
        <>
          <View style={styles.summary}>
            <Txt heading={2} size="lg" weight="bold">
              {t('identityVerification.title')}
            </Txt>
            <Txt color="textSecondary">
              {t(`identityVerification.${isPage ? 'explanationPage' : 'explanationAccount'}`)}
            </Txt>
            <BadgeLine hasBadge={hasBadge} requiredLevel={requiredLevel} />
          </View>
          {(isPage ? PAGE_VERIFICATION_LEVELS : PROFILE_VERIFICATION_LEVELS).map((level) => (
            <VerificationStep
              key={level}
              actor={actor}
              level={level}
              latest={requests.find((one) => one.level === level)}
              open={requests.find(isOpen)}
              earnsBadge={level === requiredLevel}
              locked={subscription_tier === 'FREE'}
            />
          ))}
        </>
      )}
    </Loaded>
  );
}

/**
 * The colour is kept as a name because the text takes the name itself, while the icon needs the
 * value looked up in `colors`.
 */
function BadgeLine({ hasBadge, requiredLevel }: { hasBadge: boolean; requiredLevel: number }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const color = hasBadge ? 'success' : 'textSecondary';
  return (
    <Card style={styles.badge}>
      <Icon
        name={hasBadge ? 'shield-checkmark' : 'shield-outline'}
        size={iconSize.lg}
        color={colors[color]}
      />
      <Txt size="sm" weight="medium" color={color} style={styles.fill}>
        {hasBadge
          ? t('identityVerification.badgeEarned')
          : t('identityVerification.badgeNeeded', { level: requiredLevel })}
      </Txt>
    </Card>
  );
}

const styles = StyleSheet.create({
  summary: { gap: spacing.sm },
  badge: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: spacing.xs },
  fill: { flex: 1 },
});
