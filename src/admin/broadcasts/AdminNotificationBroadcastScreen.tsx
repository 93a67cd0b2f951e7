/*
 * Puts together the screen on which staff write a message to one recipient or to many.
 * useBroadcast holds the state, and the cards read from it and report back through its functions.
 * The chosen kind decides which cards appear: a prospection gets the recommendation card in place
 * of the recipient tabs, and a reminder also gets criteria. The message card waits until the form
 * is addressed. Where a message can repeat, its history is shown, and the automation form once
 * repeating is switched on.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CenteredContainer } from '#/ui/CenteredContainer';
import { SectionTabs } from '#/ui/SectionTabs';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { AutomationForm } from './AutomationForm';
import { AutomationHistory } from './AutomationHistory';
import { MessageCard } from './MessageCard';
import { CriteriaCard, RecipientCard, RecipientTabs } from './Recipients';
import { RecommendationCard } from './RecommendationCard';
import { type BroadcastForm, useBroadcast } from './use-broadcast';

/** Writes to one Page or person, or to all who match: news, a reminder, or what a Page has to offer. */
export function AdminNotificationBroadcastScreen() {
  const { t } = useTranslation('screens');
  const form = useBroadcast();
  // For a prospection the message card gets no onChannel, so it has no way to change the channel.
  // Its key is form.turn: when that changes, React builds the card anew and its local state is
  // lost, so the turn must stay the same while somebody is writing.
  const { broadcast, isProspection, isRepeated } = form;
  return (
    <AdminSidebarShell
      activeKey="notificationBroadcast"
      title={t('SCREEN-223.title')}
      subtitle={t('SCREEN-223.description')}
    >
      <CenteredContainer contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
        {!isProspection && <RecipientTabs form={form} />}
        <KindTabs form={form} />
        {isProspection && <RecommendationCard {...form.recommended} />}
        <RecipientCard form={form} />
        {form.kind === 'ADMIN_REMINDER' && form.isAddressed && <CriteriaCard form={form} />}
        {form.isAddressed && (
          <MessageCard
            key={form.turn}
            broadcast={broadcast}
            recipient={form.target?.title}
            onMessage={form.write}
            onChannel={isProspection ? undefined : form.setChannel}
            automate={
              form.canRepeat ? { value: isRepeated, onChange: form.setRepeated } : undefined
            }
            onSent={form.sent}
          />
        )}
        {form.canRepeat && isRepeated && (
          <AutomationForm broadcast={broadcast} onSaved={form.automated} />
        )}
        {form.canRepeat && <AutomationHistory kind={form.kind} />}
      </CenteredContainer>
    </AdminSidebarShell>
  );
}

/**
 * The tab keys are the values of form.kind itself, so chooseKind gets the pressed key as it is; a
 * new kind needs its tab here.
 */
function KindTabs({ form }: { form: BroadcastForm }) {
  const { t } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  return (
    <View>
      <Txt size="sm" weight="semibold">
        {t('typeLabel')}
      </Txt>
      <SectionTabs
        tabs={[
          { key: 'ADMIN_INFO', label: t('typeInfo') },
          { key: 'ADMIN_REMINDER', label: t('typeReminder') },
          { key: 'PROSPECTION', label: t('typeProspection') },
        ]}
        activeKey={form.kind}
        onChange={form.chooseKind}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.md, padding: spacing.md },
});
