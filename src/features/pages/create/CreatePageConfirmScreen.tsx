import { Redirect, router, useNavigation } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { classifySupabaseError, errorText, isAnswerLost } from '#/core/errors';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Screen } from '#/ui/Screen';
import { LoadingState } from '#/ui/states';
import { showToast } from '#/ui/toast';
import { spacing } from '#/ui/tokens';
import { createPage, type NewPage, usePageCreationDraftStore } from './new-page';

/** Creates the Page as it opens, and goes on to say so. */
export function CreatePageConfirmScreen() {
  // As it was when the screen opened: the store is emptied before the next screen is there.
  const [draft] = useState(() => usePageCreationDraftStore.getState().draft);
  if (!draft) return <Redirect href="/(app)/(create)/page/category" />;
  return <Creation draft={draft} />;
}

function Creation({ draft }: { draft: NewPage }) {
  const { t } = useTranslation(['pages', 'common']);
  const navigation = useNavigation();
  const [failure, setFailure] = useState<string | null>(null);
  const [canRetry, setCanRetry] = useState(false);
  const create = async () => {
    setFailure(null);
    try {
      const id = await createPage(draft);
      usePageCreationDraftStore.getState().clear();
      if (navigation.isFocused()) {
        router.replace({ pathname: '/(app)/(create)/page/created', params: { id } });
      } else {
        showToast(t('pageCreated.title'));
      }
    } catch (error) {
      const key = classifySupabaseError((error as Error).message);
      setCanRetry(isAnswerLost(error));
      if (isAnswerLost(error)) setFailure(errorText(error));
      else if (key === 'duplicate') setFailure(t('createPage.duplicateHandleError'));
      else if (key === 'generic') setFailure(t('createPage.genericError'));
      else setFailure(t(`common:error.${key}`));
    }
  };
  const createOnce = useEffectEvent(create);
  useEffect(() => void createOnce(), []);
  return (
    <Screen>
      {failure ? (
        <View style={styles.failure}>
          <ErrorTooltip message={failure} />
          {canRetry && <Button title={t('common:retry')} onPress={create} />}
          <Button
            kind="secondary"
            title={t('common:back')}
            onPress={() => router.replace('/(app)/(create)/page/category')}
          />
        </View>
      ) : (
        <LoadingState label={t('createPage.submitting')} />
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({
  failure: { flexGrow: 1, justifyContent: 'center', gap: spacing.md },
});
