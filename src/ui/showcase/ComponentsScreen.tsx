/*
 * Shows one section of sample components at a time, under three rows of chips that change the
 * theme, the language and the section. The theme and language chips act on the whole app, through
 * the theme store and `setAppLanguage`, while the section is local state and starts at the
 * controls. Outside development the screen renders as a route that doesn't exist.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { config } from '#/config';
import { type ThemePreference, useThemeStore } from '#/core/theme-preference';
import { setAppLanguage } from '#/i18n';
import { LANGUAGE_CODES, LANGUAGES, type Language } from '#/i18n/languages';
import { RouteNotFound } from '#/ui/RouteNotFound';
import { ChipRow } from '../ChipRow';
import { goBackOr } from '../navigation';
import { Screen } from '../Screen';
import { spacing } from '../tokens';
import { Controls } from './Controls';
import { Fields } from './Fields';
import { Layers } from './Layers';
import { Lists } from './Lists';
import { People } from './People';
import { Pictures } from './Pictures';
import { Uploads } from './Uploads';

/**
 * The key order here is the order of the chips. Each entry pairs a chip label with a component,
 * and `as const` keeps them as tuples, so that index 0 is typed as the label.
 */
const SECTIONS = {
  controls: ['Commandes', Controls],
  fields: ['Champs', Fields],
  people: ['Personnes', People],
  layers: ['Calques', Layers],
  pictures: ['Images', Pictures],
  uploads: ['Envois', Uploads],
  lists: ['Listes', Lists],
} as const;
type Section = keyof typeof SECTIONS;

const isDevelopment =
  __DEV__ || ['localhost', '127.0.0.1'].includes(new URL(config.backendUrl).hostname);

/** Every shared component in its states, for those who build screens. */
export function ComponentsScreen() {
  const { i18n } = useTranslation();
  const { preference, setPreference } = useThemeStore();
  const [section, setSection] = useState<Section>('controls');
  if (!isDevelopment) return <RouteNotFound />;

  const [, Content] = SECTIONS[section];
  // The lists section has a `PagedList`, so the screen must not scroll around it. That is also the
  // one case where the chips get their padding here.
  return (
    <Screen title="Composants" onBack={() => goBackOr('/')} scrollable={section !== 'lists'}>
      <View style={section === 'lists' && { padding: spacing.md }}>
        <ChipRow<ThemePreference>
          inset={spacing.md}
          label="Thème"
          active={preference}
          onChange={setPreference}
          choices={[
            { key: 'light', label: 'Clair', icon: 'sunny-outline' },
            { key: 'dark', label: 'Sombre', icon: 'moon-outline' },
            { key: 'system', label: 'Appareil' },
          ]}
        />
        <ChipRow<Language>
          inset={spacing.md}
          label="Langue"
          active={i18n.language as Language}
          onChange={setAppLanguage}
          choices={LANGUAGE_CODES.map((key) => ({ key, label: LANGUAGES[key] }))}
        />
        <ChipRow<Section>
          inset={spacing.md}
          label="Composants"
          active={section}
          onChange={setSection}
          choices={(Object.keys(SECTIONS) as Section[]).map((key) => ({
            key,
            label: SECTIONS[key][0],
          }))}
        />
      </View>
      <Content />
    </Screen>
  );
}
