import { View } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize } from '#/ui/tokens';
import { CommunityPicture, ScannerPicture, ShopsPicture } from './feature-pictures';
import { type PlacedProps, Section } from './Section';

const FEATURES = [
  { text: 'f3', icon: 'scan-outline', Picture: ScannerPicture },
  { text: 'f4', icon: 'people-outline', Picture: CommunityPicture },
  { text: 'f2', icon: 'shield-checkmark-outline', Picture: ShopsPicture },
] as const;

export function FeaturesSection({ styles, ...place }: PlacedProps) {
  const { t } = useFirstTexts('auth', { keyPrefix: 'landing' });
  const { primaryContrast } = useColors();
  return (
    <Section styles={styles} {...place} label={t('featuresLabel')} title={t('featuresTitle')}>
      <View style={styles.grid}>
        {FEATURES.map(({ text, icon, Picture }) => (
          <View key={text} style={[styles.card, styles.feature]}>
            <View style={styles.iconBox}>
              <Icon name={icon} size={iconSize.lg} color={primaryContrast} />
            </View>
            <Txt size="lg" style={styles.cardTitle}>
              {t(`${text}Title`)}
            </Txt>
            <Txt color="textSecondary">{t(`${text}Body`)}</Txt>
            <Picture />
          </View>
        ))}
      </View>
    </Section>
  );
}
