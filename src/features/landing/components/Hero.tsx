import { View } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { Txt } from '#/ui/Txt';
import { AccentText } from './AccentText';
import { BigButton } from './BigButton';
import { HeroPhone, type HeroPhoneProps } from './HeroPhone';
import type { LandingPartProps } from './LandingHeader';

export function Hero({ wide, still, styles, onGoTo, onSignIn }: LandingPartProps & HeroPhoneProps) {
  const { t } = useFirstTexts('auth', { keyPrefix: 'landing' });
  return (
    <View style={styles.hero}>
      <View style={styles.eyebrow}>
        <View style={styles.eyebrowDot} />
        <Txt weight="semibold" color="primary" style={styles.eyebrowText}>
          {t('heroEyebrow')}
        </Txt>
      </View>
      <AccentText
        heading={1}
        center
        text={t('heroTitle')}
        style={styles.heroTitle}
        accentStyle={styles.heroAccent}
      />
      <AccentText
        color="textSecondary"
        center
        text={t('heroSubtitle')}
        style={styles.heroSubtitle}
        accentStyle={styles.bold}
      />
      <View style={styles.heroActions}>
        <BigButton styles={styles} title={t('ctaStart')} onPress={onSignIn} />
        {wide && (
          <BigButton
            styles={styles}
            secondary
            title={t('ctaSecondary')}
            onPress={() => onGoTo('features')}
          />
        )}
      </View>
      <HeroPhone wide={wide} still={still} />
    </View>
  );
}
