/*
 * Renders the privacy policy from translated texts: title, introduction, sections and support
 * contacts. Each section's body is one string, which is split at blank lines into paragraphs, and
 * Paragraph decides whether each is plain text or a list item.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { BulletItem } from '#/ui/list-items';
import { SupportContacts } from '#/ui/SupportContactButton';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';

/**
 * The order here is the order on screen. Each name is also part of two translation keys, title and
 * body, so a new one needs both texts; "as const" keeps the names as literals.
 */
const SECTIONS = [
  ...(['whoWeAre', 'dataWeCollect', 'howWeUseIt', 'sharing', 'retention', 'yourRights'] as const),
  ...(['security', 'minors', 'payments', 'cookies', 'changes'] as const),
];

/** The whole privacy policy; the screen around it scrolls, and may have a title of its own. */
export function PrivacyPolicyContent({ heading = 1 }: { heading?: 1 | 2 }) {
  const { t } = useTranslation('legal');
  // Paragraphs are keyed by their own text, so no two within a section may be the same.
  return (
    <View style={styles.policy}>
      <View style={styles.section}>
        <Txt heading={heading} size="xl" weight="bold">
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
          {t(`privacyPolicy.sections.${section}.body`)
            .split('\n\n')
            .map((paragraph) => (
              <Paragraph key={paragraph} text={paragraph} />
            ))}
        </View>
      ))}
      <View style={styles.contact}>
        <Txt weight="semibold">{t('privacyPolicy.contactTitle')}</Txt>
        <SupportContacts variant="link" />
      </View>
    </View>
  );
}

/** One that begins with a dot is an item of a list. */
function Paragraph({ text }: { text: string }) {
  // The marker is the dot and the space after it, two characters, which slice(2) removes: "•
  // Email" becomes "Email" inside a BulletItem. A dot without the space stays plain text.
  const isItem = text.startsWith('• ');
  const words = (
    <Txt size="sm" color="textSecondary" style={styles.body}>
      {isItem ? text.slice(2) : text}
    </Txt>
  );
  return isItem ? <BulletItem>{words}</BulletItem> : words;
}

const styles = StyleSheet.create({
  policy: { gap: spacing.lg },
  intro: { lineHeight: 22 },
  section: { gap: spacing.sm },
  body: { lineHeight: 21 },
  contact: { alignItems: 'flex-start', gap: spacing.xs, marginTop: spacing.md },
});
