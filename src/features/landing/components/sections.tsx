/*
 * Holds the sections on reach, security and pricing, which fill the shared Section frame with
 * cards or lines. They keep no state: texts come from the landing part of the auth texts and the
 * look from the styles passed in. Repeated items are mapped from short constant lists whose
 * entries double as text keys or React keys.
 */
import { View } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { Avatar } from '#/ui/Avatar';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize } from '#/ui/tokens';
import { type PlacedProps, Section } from './Section';

/**
 * Sample names for the row of faces, which is hidden from screen readers. They serve as React
 * keys, so no name may appear twice. A face of 32 with a border of 2 on each side is 36 wide, and
 * its margin of -6 starts the next one 30 further on, so they overlap.
 */
const CROWD = ['Awa', 'Grâce M', 'Nia', 'Odile', 'Fatou K', 'Léa B', 'Ines', 'Yao'];

/**
 * Passes no position on: neither the header nor the footer links to this section.
 */
export function ReachSection({ styles }: PlacedProps) {
  const { t } = useFirstTexts('auth', { keyPrefix: 'landing' });
  return (
    <Section
      styles={styles}
      follows
      label={t('reachLabel')}
      title={t('reachTitle')}
      subtitle={t('reachSubtitle')}
    >
      <View style={styles.grid}>
        <View style={[styles.card, styles.reach]}>
          <View style={styles.row}>
            <Txt size="lg" style={styles.cardTitle}>
              {t('reach1Title')}
            </Txt>
            <Chip text={t('reach1Badge')} styles={styles} />
          </View>
          <Txt color="textSecondary">{t('reach1Body')}</Txt>
          <View style={[styles.row, styles.foot]}>
            <Chip text={t('reachChip1')} styles={styles} />
            <Chip text={t('reachChip2')} styles={styles} />
          </View>
        </View>
        <View style={[styles.card, styles.reach, styles.growing]}>
          <Txt size="lg" style={styles.cardTitle}>
            {t('reach2Title')}
          </Txt>
          <Txt color="textSecondary">{t('reach2Body')}</Txt>
          <View aria-hidden style={[styles.crowd, styles.foot]}>
            {CROWD.map((name) => (
              <View key={name} style={styles.crowdFace}>
                <Avatar name={name} size={32} />
              </View>
            ))}
          </View>
        </View>
      </View>
    </Section>
  );
}

function Chip({ text, styles }: Pick<PlacedProps, 'styles'> & { text: string }) {
  return (
    <View style={styles.chip}>
      <Txt size="xs" weight="semibold" color="primary">
        {text}
      </Txt>
    </View>
  );
}

/**
 * The text is a prefix: 'sec1' reads sec1Title and sec1Body. A new promise needs both texts.
 */
const PROMISES = [
  { text: 'sec1', icon: 'person-outline' },
  { text: 'sec2', icon: 'lock-closed-outline' },
] as const;

/**
 * Leaves follows unset on purpose of layout: the tinted background needs its own top padding, or
 * the label would touch the upper edge of the coloured band.
 */
export function SecuritySection({ styles, onPlaced }: PlacedProps) {
  const { primary } = useColors();
  const { t } = useFirstTexts('auth', { keyPrefix: 'landing' });
  return (
    <Section
      styles={styles}
      onPlaced={onPlaced}
      style={styles.tinted}
      label={t('securityLabel')}
      title={t('securityTitle')}
    >
      <View style={styles.grid}>
        {PROMISES.map(({ text, icon }) => (
          <View key={text} style={[styles.card, styles.safety]}>
            <Icon name={icon} size={iconSize.xl} color={primary} />
            <Txt size="lg" style={styles.cardTitle}>
              {t(`${text}Title`)}
            </Txt>
            <Txt color="textSecondary">{t(`${text}Body`)}</Txt>
          </View>
        ))}
      </View>
    </Section>
  );
}

/**
 * Each line's text takes the width left beside its tick, so a long one wraps there and does not
 * run under the icon.
 */
export function PricingSection({ styles, onPlaced }: PlacedProps) {
  const { t } = useFirstTexts('auth', { keyPrefix: 'landing' });
  const { success } = useColors();
  return (
    <Section
      styles={styles}
      onPlaced={onPlaced}
      label={t('pricingLabel')}
      title={t('pricingTitle')}
      subtitle={t('pricingSubtitle')}
    >
      <View style={styles.pricing}>
        <View>
          <Txt size="sm" weight="semibold" color="primary">
            {t('pricingCardLabel')}
          </Txt>
          <Txt style={styles.pricingTitle}>{t('pricingCardTitle')}</Txt>
        </View>
        {(['pricing1', 'pricing2', 'pricing3', 'pricing4'] as const).map((text) => (
          <View key={text} style={styles.pricingLine}>
            <Icon name="checkmark" size={iconSize.md} color={success} />
            <Txt style={styles.pricingText}>{t(text)}</Txt>
          </View>
        ))}
      </View>
    </Section>
  );
}
