import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Icon } from '#/ui/Icon';
import { useBackToFeed, useMoveOn } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { pageQuery } from '../page';

export function PageCreatedScreen() {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const { id = '' } = useLocalSearchParams<{ id: string }>();
  const { data: page } = useQuery({ ...pageQuery(id), enabled: id !== '' });
  const moveOn = useMoveOn();
  const backToFeed = useBackToFeed();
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
        onPress={() => moveOn({ pathname: '/(app)/page/[id]', params }, backToFeed)}
      />
      <Button
        kind="secondary"
        title={t('pageCreated.manageButton')}
        onPress={() => moveOn({ pathname: '/(app)/page/[id]/manage', params }, backToFeed)}
      />
      <Button kind="ghost" title={t('pageCreated.doneButton')} onPress={backToFeed} />
    </Screen>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.md },
  text: { maxWidth: 420 },
});
