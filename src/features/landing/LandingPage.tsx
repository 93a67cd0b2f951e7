import { useRouter } from 'expo-router';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { ScrollView, useWindowDimensions, View } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { pressControl, takeOverFirstScreen } from '#/platform/landing';
import { useReducedMotion } from '#/ui/motion';
import { useColors } from '#/ui/theme';
import { landingWideBreakpoint } from '#/ui/tokens';
import brandList from './brands';
import { BigButton } from './components/BigButton';
import { BrandsBand } from './components/BrandsBand';
import { FeaturesSection } from './components/FeaturesSection';
import { Hero } from './components/Hero';
import { LandingFooter } from './components/LandingFooter';
import { LandingHeader } from './components/LandingHeader';
import { QuestionsSection } from './components/QuestionsSection';
import { SectionTitle } from './components/Section';
import { PricingSection, ReachSection, SecuritySection } from './components/sections';
import { ensureLandingFont } from './landing-font';
import { createLandingStyles } from './landing-styles';

export type SectionName = 'features' | 'security' | 'pricing' | 'faq';

const { brands } = brandList;

/** What greets a stranger on the web. */
export function LandingPage() {
  const { t } = useFirstTexts('auth', { keyPrefix: 'landing' });
  const router = useRouter();
  const colors = useColors();
  const wide = useWindowDimensions().width >= landingWideBreakpoint;
  const styles = createLandingStyles(colors, wide);
  const still = useReducedMotion();
  const scroll = useRef<ScrollView>(null);
  const [anchors] = useState<Partial<Record<SectionName, number>>>({});

  useEffect(ensureLandingFont, []);
  useLayoutEffect(() => {
    const { scrolled, pressed } = takeOverFirstScreen();
    if (scrolled) scroll.current?.scrollTo({ y: scrolled, animated: false });
    if (pressed) pressControl(pressed);
  }, []);

  const signIn = () => router.push('/(auth)/signin');
  const place = (name: SectionName) => (y: number) => {
    anchors[name] = y;
  };
  // The sections are measured below the header, which stays in sight above them.
  const goTo = (name: SectionName) => {
    const y = anchors[name];
    if (y !== undefined) scroll.current?.scrollTo({ y, animated: !still });
  };

  return (
    <ScrollView ref={scroll} stickyHeaderIndices={[0]} style={styles.page}>
      <LandingHeader styles={styles} wide={wide} onGoTo={goTo} onSignIn={signIn} />
      <View role="main">
        <Hero styles={styles} wide={wide} onGoTo={goTo} onSignIn={signIn} />
        {brands.length > 0 && <BrandsBand styles={styles} wide={wide} brands={brands} />}
        <FeaturesSection styles={styles} onPlaced={place('features')} />
        <ReachSection styles={styles} />
        <SecuritySection styles={styles} onPlaced={place('security')} />
        <PricingSection styles={styles} onPlaced={place('pricing')} />
        <QuestionsSection styles={styles} onPlaced={place('faq')} />
        <View style={[styles.section, styles.tinted, styles.band]}>
          <SectionTitle styles={styles} text={t('ctaBandTitle')} />
          <BigButton styles={styles} title={t('ctaBandButton')} onPress={signIn} />
        </View>
      </View>
      <LandingFooter styles={styles} onGoTo={goTo} onSignIn={signIn} />
    </ScrollView>
  );
}
