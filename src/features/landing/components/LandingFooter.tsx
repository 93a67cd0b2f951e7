/*
 * Draws the foot of the landing page: the brand with its tagline, columns of links and a rights
 * line with the current year. Section links and sign-in go back to the parent through onGoTo and
 * onSignIn, while the privacy and mail links act here, through the router and Linking. A small
 * local helper turns a label and an action into a FooterLink, and Column groups the results under
 * a title.
 */
import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { Linking, View } from 'react-native';
import { SUPPORT_EMAIL } from '#/i18n/brand';
import { useFirstTexts } from '#/i18n/first-texts';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import type { LandingStyles } from '../landing-styles';
import type { LandingPartProps } from './LandingHeader';

export function LandingFooter({ styles, onGoTo, onSignIn }: LandingPartProps) {
  const { t } = useFirstTexts('auth');
  const router = useRouter();
  // openURL rejects when the device has nothing to open a mail link with. The catch keeps that
  // from becoming an unhandled rejection; the press then simply has no effect.
  const writeToSupport = () => {
    Linking.openURL(`mailto:${SUPPORT_EMAIL}`).catch(() => undefined);
  };
  const link = (label: string, onPress: () => void) => (
    <FooterLink styles={styles} label={label} onPress={onPress} />
  );
  return (
    <View role="contentinfo" style={styles.footer}>
      <View style={styles.footerContent}>
        <View style={styles.footerColumns}>
          <View style={styles.footerBrand}>
            <Txt style={styles.brand}>{t('signin.title')}</Txt>
            <Txt size="sm" color="textSecondary" style={styles.footerTagline}>
              {t('landing.footerTagline')}
            </Txt>
          </View>
          <Column styles={styles} title={t('landing.footerProduct')}>
            {link(t('landing.navFeatures'), () => onGoTo('features'))}
            {link(t('landing.navSecurity'), () => onGoTo('security'))}
            {link(t('landing.navPricing'), () => onGoTo('pricing'))}
          </Column>
          <Column styles={styles} title={t('landing.footerResources')}>
            {link(t('landing.navFaq'), () => onGoTo('faq'))}
            {link(t('landing.navSignIn'), onSignIn)}
          </Column>
          <Column styles={styles} title={t('landing.footerLegal')}>
            {link(t('privacyLink'), () => router.push('/(public)/privacy-policy'))}
            {SUPPORT_EMAIL !== '' && link(t('landing.footerContact'), writeToSupport)}
          </Column>
        </View>
        <Txt size="xs" color="textSecondary">
          {t('landing.footerRights', { year: new Date().getFullYear() })}
        </Txt>
      </View>
    </View>
  );
}

/**
 * React draws nothing for a child that is false, so a link left out by a condition leaves no empty
 * row in its column.
 */
function Column({
  title,
  styles,
  children,
}: {
  title: string;
  styles: LandingStyles;
  children: ReactNode;
}) {
  return (
    <View style={styles.footerColumn}>
      <Txt size="sm" weight="bold">
        {title}
      </Txt>
      {children}
    </View>
  );
}

/**
 * The label is both the visible text and the accessible name, so the two cannot drift apart.
 */
export function FooterLink({
  label,
  onPress,
  styles,
}: {
  label: string;
  onPress: () => void;
  styles: LandingStyles;
}) {
  return (
    <Tap role="link" aria-label={label} onPress={onPress} style={styles.footerLink}>
      <Txt size="sm" color="textSecondary">
        {label}
      </Txt>
    </Tap>
  );
}
