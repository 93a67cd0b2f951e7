import { renderToStaticMarkup } from 'react-dom/server';
import { AppRegistry, ScrollView, View } from 'react-native';
import i18n, { setAppLanguage, textsReady } from '#/i18n';
import { LANGUAGE_CODES, type Language } from '#/i18n/languages';
import { lightColors } from '#/ui/theme';
import { landingWideBreakpoint } from '#/ui/tokens';
import { splitAccent } from './accent';
import { Hero } from './components/Hero';
import { LandingHeader } from './components/LandingHeader';
import { createLandingStyles, LANDING_ACCENT_FONT } from './landing-styles';

const ignore = () => {};

/** What the page shows before it is scrolled. Keep it like the top of `LandingPage`. */
function FirstScreen({ wide }: { wide: boolean }) {
  const styles = createLandingStyles(lightColors, wide);
  const part = { styles, wide, onGoTo: ignore, onSignIn: ignore };
  return (
    <ScrollView stickyHeaderIndices={[0]} style={styles.page}>
      <LandingHeader {...part} />
      <View role="main">
        <Hero {...part} still />
      </View>
    </ScrollView>
  );
}

// react-native-web's own, for rendering on a server.
const registry = AppRegistry as unknown as typeof AppRegistry & {
  getApplication: (
    name: string,
    options: { initialProps: object },
  ) => { element: React.ReactElement; getStyleElement: () => React.ReactElement };
};

/** The first screen as HTML, for the build: people on slow networks read it while the app loads. */
export async function renderFirstScreens() {
  registry.registerComponent('first-screen', () => FirstScreen);
  await textsReady;
  const screens: { language: Language; wide: boolean; html: string }[] = [];
  let styles = '';
  let accents = '';
  for (const language of LANGUAGE_CODES) {
    await setAppLanguage(language);
    for (const { text, accent } of splitAccent(i18n.t('auth:landing.heroTitle'))) {
      if (accent) accents += text;
    }
    for (const wide of [false, true]) {
      const { element, getStyleElement } = registry.getApplication('first-screen', {
        initialProps: { wide },
      });
      screens.push({ language, wide, html: renderToStaticMarkup(element) });
      // Grows with each screen: the last has the styles of all.
      styles = renderToStaticMarkup(getStyleElement());
    }
  }
  return {
    screens,
    styles,
    accents,
    accentFont: LANDING_ACCENT_FONT,
    wideFrom: landingWideBreakpoint,
  };
}
