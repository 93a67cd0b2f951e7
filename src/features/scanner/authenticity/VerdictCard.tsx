/*
 * Shows the decision at the head of a result, with its mark, its title and the confidence in
 * percent. What follows depends on the tier: N1 has a detailed report below and gets a hint on how
 * to use it, and other tiers get a sentence chosen by the template code. Colour and icon both come
 * from DECISION_MARKS, so border, badge and title agree.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { reportText } from '../result/catalog-text';
import type { AuthenticityResult } from './AuthenticityResult';
import { DECISION_MARKS } from './marks';

/** The text of a verdict that has no report: "V1_T2" is the second one of its decision. */
function templateText({ decision, template_code }: AuthenticityResult): string {
  if (!template_code) return '';
  // "V1_T2" is split at the underscore and gives "T2", so a SUSPICIOUS result reads
  // authenticity.templates.SUSPICIOUS.T2. INSUFFICIENT has one text without variants.
  const variant = decision === 'INSUFFICIENT' ? '' : `.${template_code.split('_')[1]}`;
  return reportText(`authenticity.templates.${decision}${variant}`);
}

export function VerdictCard({ result }: { result: AuthenticityResult }) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  const { decision, confidence, report } = result;
  const { icon, color } = DECISION_MARKS[decision];
  // The tier decides, not the presence of a report, just as in AuthenticityResultBody; the two
  // must agree, or a result could have both texts or neither.
  const isDetailed = result.verification_tier === 'N1';
  const template = isDetailed ? '' : templateText(result);
  // The badge adds 1F to the colour as its alpha, 31 of 255 or about 12 percent, which needs
  // colours written as six hex digits. A confidence of 0.874 is shown as 87. The note on credits
  // needs an explicit false: a report that says nothing of them shows none.
  return (
    <Card style={[styles.card, { borderColor: colors[color] }]}>
      <View style={[styles.badge, { backgroundColor: `${colors[color]}1F` }]}>
        <Icon name={icon} size={40} color={colors[color]} />
      </View>
      <Txt heading={2} size="lg" weight="bold" color={color} center>
        {t(`authenticity.verdict.${decision}.title`)}
      </Txt>
      <Txt size="sm" color="textSecondary" center>
        {t('authenticity.confidenceLabel', { percent: Math.round(confidence * 100) })}
      </Txt>
      {template && <Txt center>{template}</Txt>}
      {decision === 'SUSPICIOUS' && (
        <Txt size="sm">{t('authenticity.analysis.suspiciousIntro')}</Txt>
      )}
      {isDetailed && <Txt size="sm">{t('authenticity.analysis.decisionAid')}</Txt>}
      {report?.creditsCharged === false && (
        <Txt size="xs" color="textSecondary" center style={styles.italic}>
          {t('authenticity.notCharged')}
        </Txt>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', padding: spacing.lg },
  badge: { padding: 12, borderRadius: radius.full },
  italic: { fontStyle: 'italic' },
});
