/*
 * Draws the bar at the top of the landing page: the brand, the section links, the language choice
 * and a start button that calls onSignIn. A narrow bar keeps just the brand and the start button.
 * The wide flag must agree with the one the styles were made with, since it decides here what is
 * drawn and there how large it is.
 */
import { View } from 'react-native';
import { setAppLanguage } from '#/i18n';
import { useFirstTexts } from '#/i18n/first-texts';
import { LANGUAGE_CODES, LANGUAGES, languageOf } from '#/i18n/languages';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { hitSlop } from '#/ui/tokens';
import type { SectionName } from '../LandingPage';
import type { LandingStyles } from '../landing-styles';

/**
 * Section name and text key, in the order shown. The const assertion keeps the names literal, so
 * they can be checked against SectionName when passed to onGoTo.
 */
const LINKS = [
  ['features', 'landing.navFeatures'],
  ['security', 'landing.navSecurity'],
  ['pricing', 'landing.navPricing'],
  ['faq', 'landing.navFaq'],
] as const;

export interface LandingPartProps {
  styles: LandingStyles;
  onGoTo: (section: SectionName) => void;
  onSignIn: () => void;
}

export function LandingHeader({
  wide,
  styles,
  onGoTo,
  onSignIn,
}: LandingPartProps & { wide: boolean }) {
  const { t } = useFirstTexts('auth');
  return (
    <View role="banner" style={styles.header}>
      <View style={styles.headerRow}>
        <Txt heading={2} numberOfLines={1} style={styles.brand}>
          {t('signin.title')}
        </Txt>
        {wide &&
          LINKS.map(([section, text]) => (
            <Tap
              key={section}
              role="link"
              aria-label={t(text)}
              onPress={() => onGoTo(section)}
              style={styles.navLink}
            >
              <Txt weight="medium">{t(text)}</Txt>
            </Tap>
          ))}
        {wide && <LanguageToggle styles={styles} />}
        <Tap aria-label={t('landing.navStart')} onPress={onSignIn} style={styles.startButton}>
          <Txt weight="semibold" color="primary" style={styles.startButtonText}>
            {t('landing.navStart')}
          </Txt>
        </Tap>
      </View>
    </View>
  );
}

/**
 * Holds no state of its own: the checked code is worked out from i18n.language at each render. A
 * press only starts the change, so the highlight moves once the language has really changed, and a
 * failed change leaves it where it was.
 */
function LanguageToggle({ styles }: { styles: LandingStyles }) {
  const { t, i18n } = useFirstTexts('auth');
  const current = languageOf(i18n.language);
  return (
    <View role="radiogroup" aria-label={t('landing.languageLabel')} style={styles.languages}>
      {LANGUAGE_CODES.map((code) => (
        <Tap
          key={code}
          role="radio"
          aria-label={LANGUAGES[code]}
          aria-checked={code === current}
          hitSlop={hitSlop}
          onPress={() => void setAppLanguage(code).catch(() => undefined)}
          style={[styles.language, code === current && styles.languageActive]}
        >
          <Txt
            size="sm"
            weight="semibold"
            color={code === current ? 'primaryContrast' : 'textSecondary'}
          >
            {code.toUpperCase()}
          </Txt>
        </Tap>
      ))}
    </View>
  );
}
