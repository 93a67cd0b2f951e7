/*
 * Draws the controls that decide who gets a broadcast and what a reminder asks for. No state is
 * kept here: each control reads its value from the form and reports a choice through one of the
 * form's choose functions. The scope leads to either a plan filter or a search for one recipient,
 * and the tab sets which search, which details and which criteria are offered.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { FieldLabel } from '#/ui/FieldLabel';
import { RadioRow } from '#/ui/RadioRow';
import { SectionTabs } from '#/ui/SectionTabs';
import { ChoiceChips } from '../kit/ChoiceChips';
import { SectionHeader } from '../kit/dashboard-kit';
import { Section } from '../kit/Section';
import {
  searchAdminAccountsForSubscription,
  searchAdminPagesForSubscription,
} from '../search/search';
import { REMINDER_CRITERIA } from './broadcasts';
import { InlineSearch, SelectedChip } from './InlineSearch';
import { TargetDetails } from './TargetDetails';
import type { BroadcastForm } from './use-broadcast';

/** Pages or people, one or all of them. */
export function RecipientTabs({ form }: { form: BroadcastForm }) {
  // The two rows of tabs are independent choices, so pages and profiles can each be combined with
  // one recipient or with all who match.
  const { t } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  return (
    <View>
      <SectionTabs
        tabs={[
          { key: 'PAGES', label: t('pagesTab') },
          { key: 'PROFILES', label: t('profilesTab') },
        ]}
        activeKey={form.tab}
        onChange={form.chooseTab}
      />
      <SectionTabs
        tabs={[
          { key: 'SINGLE', label: t('scopeSingle') },
          { key: 'ALL_MATCHING', label: t('scopeAll') },
        ]}
        activeKey={form.scope}
        onChange={form.chooseScope}
      />
    </View>
  );
}

/** Whom it is for: a search for the one, or the plan that all of them have. */
export function RecipientCard({ form }: { form: BroadcastForm }) {
  // For a prospection the tabs are part of this card. For the other kinds they are not drawn here,
  // so the screen has to place RecipientTabs itself if the choice is to be offered. The error at
  // the end depends on the form's isToItself flag and stays until the form clears it.
  const { t } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  const { isProspection } = form;
  return (
    <Section title={t(isProspection ? 'prospectionToTitle' : 'audienceSectionTitle')}>
      {isProspection && (
        <>
          <FieldLabel>{t('prospectionRecipientTypeLabel')}</FieldLabel>
          <RecipientTabs form={form} />
        </>
      )}
      {form.scope === 'ALL_MATCHING' ? <PlanFilter form={form} /> : <OneRecipient form={form} />}
      <ErrorTooltip message={form.isToItself ? t('error') : null} />
    </Section>
  );
}

function PlanFilter({ form }: { form: BroadcastForm }) {
  // Narrows the recipients by plan, where ALL is a choice of its own and not the absence of one.
  const { t } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  return (
    <>
      <FieldLabel>{t('subscriptionLabel')}</FieldLabel>
      <ChoiceChips
        label={t('subscriptionLabel')}
        choices={[
          { key: 'ALL', label: t('subscriptionAll') },
          { key: 'FREE', label: t('subscriptionFree') },
          { key: 'PREMIUM', label: t('subscriptionPremium') },
        ]}
        value={form.filter}
        onChange={form.chooseFilter}
      />
    </>
  );
}

function OneRecipient({ form }: { form: BroadcastForm }) {
  const { t } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  // A prospection shows either the search or the chosen recipient: choosing hides the field, and
  // clearing the chip passes null, which brings it back. For the other kinds the search stays
  // above the chosen one, so another can be picked directly. The search is keyed by tab, so a
  // change of tab mounts a new one and drops the typed text and its rows. The details are loaded
  // from tab and id together, so the target must be of the kind that the tab names.
  const { tab, target, isProspection } = form;
  return (
    <>
      {/* Of a message the next recipient is often the next one found. */}
      {!(isProspection && target) && (
        <InlineSearch
          key={tab}
          search={(query) =>
            tab === 'PAGES'
              ? searchAdminPagesForSubscription(query)
              : searchAdminAccountsForSubscription(query)
          }
          placeholder={t(tab === 'PAGES' ? 'searchPlaceholderPages' : 'searchPlaceholderProfiles')}
          emptyText={t('searchEmpty')}
          onSelect={form.chooseTarget}
        />
      )}
      {target && (
        <>
          <SelectedChip
            label={isProspection ? target.title : t('targetSelected', { name: target.title })}
            onClear={() => form.chooseTarget(null)}
          />
          {!isProspection && <SectionHeader isApart title={t('targetDetails.title')} />}
          <TargetDetails tab={tab} id={target.id} />
        </>
      )}
    </>
  );
}

/** What a reminder asks to complete. */
export function CriteriaCard({ form }: { form: BroadcastForm }) {
  // Pages and profiles have separate lists of criteria, taken by tab. A row is checked when its
  // code equals the form's criterion, so a criterion that is not in the list of the current tab
  // leaves no row checked.
  const { t } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  return (
    <Section title={t('notificationSectionTitle')}>
      <FieldLabel>{t('criteriaLabel')}</FieldLabel>
      <View role="radiogroup" aria-label={t('criteriaLabel')}>
        {REMINDER_CRITERIA[form.tab].map((code) => (
          <RadioRow
            key={code}
            title={t(`criteria.${code}`)}
            checked={form.criterion === code}
            onPress={() => form.chooseCriterion(code)}
          />
        ))}
      </View>
    </Section>
  );
}
