import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useIdentityStore } from '#/core/actor';
import { useAccountId } from '#/core/session';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { spacing } from '#/ui/tokens';
import { IdentityList } from './components/IdentityList';

const goBack = () => goBackOr('/(app)/(me)/profile');

/** Where a person chooses whom they act as: themselves, or one of their Pages. */
export function SwitchProfileScreen() {
  const accountId = useAccountId();
  const { t } = useTranslation('pages');
  return (
    <Screen title={t('switchProfile.title')} onBack={goBack}>
      {accountId && <IdentityList accountId={accountId} onProfile={goBack} />}
      <CreatePage />
    </Screen>
  );
}

function CreatePage() {
  const { t } = useTranslation('pages');
  const isAllowed = useIdentityStore(({ active }) => active.type === 'PROFILE');
  return (
    <View style={styles.create}>
      <Button
        kind="secondary"
        icon="add"
        title={t('switchProfile.createPageButton')}
        disabled={!isAllowed}
        onPress={() => router.push('/(app)/(create)/page/category')}
      />
      {!isAllowed && (
        <ErrorTooltip variant="hint" message={t('switchProfile.createPageRequiresProfileHint')} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ create: { gap: spacing.sm, marginTop: spacing.sm } });
