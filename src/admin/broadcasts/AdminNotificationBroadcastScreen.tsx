import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CenteredContainer } from '#/ui/CenteredContainer';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { FieldLabel } from '#/ui/FieldLabel';
import { RadioRow } from '#/ui/RadioRow';
import { SectionTabs } from '#/ui/SectionTabs';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { ChoiceChips } from '../kit/ChoiceChips';
import { Section } from '../kit/Section';
import {
  type AdminSearchRow,
  searchAdminAccountsForSubscription,
  searchAdminPagesForSubscription,
  type TierFilter,
} from '../search/search';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { AutomationForm } from './AutomationForm';
import { AutomationHistory } from './AutomationHistory';
import {
  type Broadcast,
  type Channel,
  type NotificationKind,
  REMINDER_CRITERIA,
  type ReminderCriterion,
  type TargetScope,
  type TargetTab,
} from './broadcasts';
import { InlineSearch, SelectedChip } from './InlineSearch';
import { MessageCard } from './MessageCard';
import { RecommendationCard, useRecommendation } from './RecommendationCard';
import { TargetDetails } from './TargetDetails';

interface Settings {
  tab: TargetTab;
  scope: TargetScope;
  filter: TierFilter;
  kind: NotificationKind;
  criterion: ReminderCriterion | null;
  target: AdminSearchRow | null;
}

/** Writes to one Page or person, or to all who match: news, a reminder, or what a Page has to offer. */
export function AdminNotificationBroadcastScreen() {
  const { t } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  const { t: tScreen } = useTranslation('screens');
  const [settings, setSettings] = useState<Settings>({
    ...{ tab: 'PAGES', scope: 'SINGLE', filter: 'ALL', kind: 'ADMIN_INFO' },
    ...{ criterion: null, target: null },
  });
  const { tab, scope, filter, kind, criterion, target } = settings;
  const change = (part: Partial<Settings>) => setSettings((now) => ({ ...now, ...part }));
  const [message, setMessage] = useState('');
  const [channel, setChannel] = useState<Channel>('APP');
  const [isRepeated, setRepeated] = useState(false);
  // Whoever turns to other recipients or another kind begins anew: with it go questions, errors and successes.
  const [turn, setTurn] = useState(0);
  const turnTo = (part: Partial<Settings>) => {
    change(part);
    setRepeated(false);
    setTurn(turn + 1);
  };

  const recommended = useRecommendation();
  const isProspection = kind === 'PROSPECTION';
  const broadcast: Broadcast = {
    kind,
    audience: {
      targetTab: tab,
      targetScope: scope,
      reminderCriterion: criterion,
      targetId: target?.id ?? null,
      subscriptionFilter: filter,
    },
    message: isProspection ? recommended.message : message,
    channel: isProspection ? 'APP' : channel,
    recommendation: isProspection ? recommended.recommendation : null,
  };
  const canRepeat = isProspection || (scope === 'ALL_MATCHING' && tab === 'PAGES');
  const isToItself = isProspection && !!target && target.id === recommended.page?.id;

  const recipients = (
    <View>
      <SectionTabs
        tabs={[
          { key: 'PAGES', label: t('pagesTab') },
          { key: 'PROFILES', label: t('profilesTab') },
        ]}
        activeKey={tab}
        onChange={(key) => turnTo({ tab: key, target: null, criterion: null })}
      />
      <SectionTabs
        tabs={[
          { key: 'SINGLE', label: t('scopeSingle') },
          { key: 'ALL_MATCHING', label: t('scopeAll') },
        ]}
        activeKey={scope}
        onChange={(key) =>
          turnTo({ scope: key, target: null, filter: key === 'SINGLE' ? 'ALL' : filter })
        }
      />
    </View>
  );
  const filters = (
    <>
      <FieldLabel>{t('subscriptionLabel')}</FieldLabel>
      <ChoiceChips
        label={t('subscriptionLabel')}
        choices={[
          { key: 'ALL', label: t('subscriptionAll') },
          { key: 'FREE', label: t('subscriptionFree') },
          { key: 'PREMIUM', label: t('subscriptionPremium') },
        ]}
        value={filter}
        onChange={(key) => change({ filter: key })}
      />
    </>
  );
  const search = (
    <InlineSearch
      key={tab}
      search={(query) =>
        tab === 'PAGES'
          ? searchAdminPagesForSubscription(query)
          : searchAdminAccountsForSubscription(query)
      }
      placeholder={t(tab === 'PAGES' ? 'searchPlaceholderPages' : 'searchPlaceholderProfiles')}
      emptyText={t('searchEmpty')}
      onSelect={(row) => {
        change({ target: row });
        setTurn(turn + 1);
      }}
    />
  );
  const chosen = target && (
    <>
      <SelectedChip
        label={isProspection ? target.title : t('targetSelected', { name: target.title })}
        onClear={() => change({ target: null })}
      />
      <TargetDetails tab={tab} id={target.id} />
    </>
  );

  return (
    <AdminSidebarShell
      activeKey="notificationBroadcast"
      title={tScreen('SCREEN-223.title')}
      subtitle={tScreen('SCREEN-223.description')}
    >
      <CenteredContainer contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
        {!isProspection && recipients}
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
            activeKey={kind}
            onChange={(key) =>
              turnTo({ kind: key, criterion: key === 'ADMIN_REMINDER' ? criterion : null })
            }
          />
        </View>

        {isProspection && <RecommendationCard {...recommended} />}
        <Section
          title={
            isProspection
              ? t('prospectionToTitle')
              : t(target ? 'targetDetails.title' : 'audienceSectionTitle')
          }
        >
          {isProspection && <FieldLabel>{t('prospectionRecipientTypeLabel')}</FieldLabel>}
          {isProspection && recipients}
          {scope === 'ALL_MATCHING' ? filters : (chosen ?? search)}
          <ErrorTooltip message={isToItself ? t('error') : null} />
        </Section>

        {kind === 'ADMIN_REMINDER' && (scope === 'ALL_MATCHING' || target) && (
          <Section title={t('notificationSectionTitle')}>
            <FieldLabel>{t('criteriaLabel')}</FieldLabel>
            <View role="radiogroup" aria-label={t('criteriaLabel')}>
              {REMINDER_CRITERIA[tab].map((code) => (
                <RadioRow
                  key={code}
                  title={t(`criteria.${code}`)}
                  checked={criterion === code}
                  onPress={() => change({ criterion: code })}
                />
              ))}
            </View>
          </Section>
        )}
        {(isProspection || scope === 'ALL_MATCHING' || target) && (
          <MessageCard
            key={turn}
            broadcast={broadcast}
            recipient={target?.title}
            onMessage={isProspection ? recommended.write : setMessage}
            onChannel={isProspection ? undefined : setChannel}
            automate={canRepeat ? { value: isRepeated, onChange: setRepeated } : undefined}
            onSent={() => {
              if (!isRepeated && !isProspection) setMessage('');
            }}
          />
        )}
        {canRepeat && isRepeated && (
          <AutomationForm
            broadcast={broadcast}
            onSaved={() => {
              // Whatever was changed while it was saved belongs to the next message.
              setSettings((now) =>
                now === settings ? { ...now, target: null, criterion: null } : now,
              );
              if (isProspection) recommended.clear();
              else setMessage((now) => (now === message ? '' : now));
            }}
          />
        )}
        {canRepeat && <AutomationHistory kind={kind} />}
      </CenteredContainer>
    </AdminSidebarShell>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.md, padding: spacing.md },
});
