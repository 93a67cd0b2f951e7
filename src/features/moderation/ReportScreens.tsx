import { router, useLocalSearchParams, useNavigation } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useAccountId } from '#/core/session';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { ListRow } from '#/ui/ListRow';
import { goBackOr, useBackToFeed } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { NoticeCard } from './NoticeCard';
import { REPORT_REASONS, sendReport } from './reports';

const goBack = () => goBackOr('/(app)/(feed)');

export function ReportReasonScreen() {
  const { t } = useTranslation('moderation');
  const target = useLocalSearchParams<{ targetType: string; targetId: string }>();
  const accountId = useAccountId() ?? '';
  const navigation = useNavigation();
  const send = useAction(async (reason: (typeof REPORT_REASONS)[number]) => {
    await sendReport(accountId, target, reason);
    if (navigation.isFocused()) router.replace('/(app)/(modals)/report/confirmation');
  });
  return (
    <Screen onBack={goBack}>
      <Txt heading={1} size="lg" weight="bold">
        {t('reportReason.title')}
      </Txt>
      <ErrorTooltip message={send.error} />
      <View>
        {REPORT_REASONS.map((reason) => (
          <ListRow
            key={reason}
            title={t(`reportReason.reasons.${reason}`)}
            titleLines={2}
            disabled={send.busy}
            onPress={() => send.run(reason)}
          />
        ))}
      </View>
    </Screen>
  );
}

export function ReportConfirmationScreen() {
  const { t } = useTranslation(['screens', 'common']);
  const backToFeed = useBackToFeed();
  return (
    <NoticeCard
      icon="checkmark-circle-outline"
      tone="success"
      title={t('SCREEN-171.title')}
      text={t('SCREEN-171.description')}
    >
      <Button title={t('common:continue')} onPress={backToFeed} />
    </NoticeCard>
  );
}
