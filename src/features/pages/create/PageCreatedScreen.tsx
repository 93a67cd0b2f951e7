import { useQuery } from '@tanstack/react-query';
import { type Href, router, useLocalSearchParams, useNavigationContainerRef } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Icon } from '#/ui/Icon';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { pageQuery } from '../page';

/** Leaves the steps of creation behind: going back from the next screen leads to the feed. */
function useLeaveTo() {
  const navigation = useNavigationContainerRef();
  return (route?: Href) => {
    if (route) {
      // One after the other, or the steps would stay in the browser's history: what changes at once
      // is a single entry there.
      const stop = navigation.addListener('state', () => {
        stop();
        setTimeout(() => router.push(route));
      });
    }
    router.dismissTo('/(app)/(feed)');
  };
}

export function PageCreatedScreen() {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const { id = '' } = useLocalSearchParams<{ id: string }>();
  const { data: page } = useQuery({ ...pageQuery(id), enabled: id !== '' });
  const leaveTo = useLeaveTo();
  const params = { id };
  return (
    <Screen>
      <View style={styles.content}>
        <Icon name="checkmark-circle" size={72} color={colors.success} />
        <Txt heading={1} size="xl" weight="bold" center>
          {t('pageCreated.title')}
        </Txt>
        <Txt color="textSecondary" center style={styles.text}>
          {t('pageCreated.subtitle', { name: page?.name ?? '' })}
        </Txt>
      </View>
      <Button
        title={t('pageCreated.viewPageButton')}
        onPress={() => leaveTo({ pathname: '/(app)/page/[id]', params })}
      />
      <Button
        kind="secondary"
        title={t('pageCreated.manageButton')}
        onPress={() => leaveTo({ pathname: '/(app)/page/[id]/manage', params })}
      />
      <Button kind="ghost" title={t('pageCreated.doneButton')} onPress={() => leaveTo()} />
    </Screen>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.md },
  text: { maxWidth: 420 },
});
