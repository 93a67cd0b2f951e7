import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { SupportContactButton } from '#/ui/SupportContactButton';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';

const SECTIONS = [
  ...(['whoWeAre', 'dataWeCollect', 'howWeUseIt', 'sharing', 'retention', 'yourRights'] as const),
  ...(['security', 'minors', 'payments', 'cookies', 'changes'] as const),
];

/** The whole privacy policy; the screen around it scrolls. */
export function PrivacyPolicyContent() {
  const { t } = useTranslation('legal');
  return (
    <View style={styles.policy}>
      <View style={styles.section}>
        <Txt heading={1} size="xl" weight="bold">
          {t('privacyPolicy.title')}
        </Txt>
        <Txt size="xs" color="textSecondary">
          {t('privacyPolicy.lastUpdated')}
        </Txt>
      </View>
      <Txt style={styles.intro}>{t('privacyPolicy.intro')}</Txt>
      {SECTIONS.map((section) => (
        <View key={section} style={styles.section}>
          <Txt heading={2} weight="bold">
            {t(`privacyPolicy.sections.${section}.title`)}
          </Txt>
          <Txt size="sm" color="textSecondary" style={styles.body}>
            {t(`privacyPolicy.sections.${section}.body`)}
          </Txt>
        </View>
      ))}
      <View style={styles.contact}>
        <Txt weight="semibold">{t('privacyPolicy.contactTitle')}</Txt>
        <SupportContactButton variant="link" />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  policy: { gap: spacing.lg },
  intro: { lineHeight: 22 },
  section: { gap: spacing.xs },
  body: { lineHeight: 21 },
  contact: { alignItems: 'flex-start', gap: spacing.xs, marginTop: spacing.md },
});
