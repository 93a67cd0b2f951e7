import { router, useLocalSearchParams, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormError } from '#/core/errors';
import { useAccountId, useSessionStore } from '#/core/session';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { goBackOr, useBackToFeed } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { sendAppeal } from './decisions';
import { NoticeCard } from './NoticeCard';

const SHORTEST = 10;
const LONGEST = 2000;

export function NewAppealScreen() {
  const { t } = useTranslation('moderation');
  const { decisionId } = useLocalSearchParams<{ decisionId: string }>();
  const accountId = useAccountId() ?? '';
  const [argument, setArgument] = useState('');
  const navigation = useNavigation();
  const send = useAction(async () => {
    const text = argument.trim();
    if (text.length < SHORTEST) throw new FormError(t('newAppeal.tooShortError'));
    await sendAppeal(decisionId, accountId, text);
    if (navigation.isFocused()) {
      router.replace('/(app)/(modals)/moderation/appeal/confirmation');
    }
  });
  return (
    <Screen title={t('newAppeal.title')} onBack={() => goBackOr('/(app)/(feed)')}>
      <Txt color="textSecondary">{t('newAppeal.hint')}</Txt>
      <TextField
        label={t('newAppeal.argumentAccessibilityLabel')}
        hideLabel
        placeholder={t('newAppeal.argumentPlaceholder')}
        multiline
        numberOfLines={6}
        maxLength={LONGEST}
        value={argument}
        onChangeText={setArgument}
      />
      <ErrorTooltip message={send.error} />
      <Button
        aria-label={t('newAppeal.submitButtonLabel')}
        title={send.busy ? t('newAppeal.sending') : t('newAppeal.submitButton')}
        disabled={send.busy}
        onPress={() => send.run()}
      />
    </Screen>
  );
}

export function AppealConfirmationScreen() {
  const { t } = useTranslation('moderation');
  const backToFeed = useBackToFeed();
  const goOn = () => {
    const { knownStatus: status } = useSessionStore.getState();
    if (status === 'suspended') router.dismissTo('/(auth)/suspended');
    else if (status === 'deleted') router.dismissTo('/(auth)/account-deleted');
    else backToFeed();
  };
  return (
    <NoticeCard
      icon="checkmark-circle-outline"
      tone="success"
      title={t('appealConfirmation.title')}
      text={t('appealConfirmation.explanation')}
    >
      <Button title={t('appealConfirmation.continueButton')} onPress={goOn} />
    </NoticeCard>
  );
}
