/*
 * Puts the prices of the platform's own services on one screen, together with the platform
 * settings that belong to them. Plans, scan costs, single scans and credit packs each have a query
 * and a loading state of their own, so one that is slow or fails leaves the other sections usable.
 * The settings blocks share a single query and each picks its section from it. Saving is left to
 * the rows and editors, which get the stored values from here.
 */
import { useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { scannerCreditPacksQuery } from '#/features/scanner/credits';
import { Loaded } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { Section } from '../kit/Section';
import { PlatformSettingsEditor } from '../settings/PlatformSettingsEditor';
import {
  type PlatformSettingSection,
  platformSettingsQuery,
  settingsOf,
} from '../settings/platform-settings';
import { SettingsScreen } from '../settings/SettingsScreen';
import { AssistantBillingEditor } from './AssistantBillingEditor';
import { NetworkRatesCard } from './NetworkRatesCard';
import { NewPackForm, PackRow, PayPerUseRow, PriceRow } from './price-rows';
import {
  payPerUsePricesQuery,
  scannerCreditCostsQuery,
  setScannerCreditCost,
  setSubscriptionPlanPrice,
  subscriptionPlansQuery,
} from './pricing';

/** What the platform asks for its own services, and the settings that go with it. */
export function AdminPricingScreen() {
  const { t } = useTranslation(['admin', 'screens']);
  // A plan is saved with the new price and also the one that was on screen, so the write knows
  // which price the admin started from.
  const plans = useQuery(subscriptionPlansQuery);
  // An action can come in several qualities, so a row is known by the pair of both, in its key as
  // well as in its labels. As with the plans, the cost shown goes along with the new one.
  const costs = useQuery(scannerCreditCostsQuery);
  const scans = useQuery(payPerUsePricesQuery);
  // These packs feed two things: a row for each, and the codes already taken, which the form for a
  // new pack receives. That form sits inside the loaded part, so it does not appear before the
  // codes are known.
  const packs = useQuery(scannerCreditPacksQuery());
  return (
    <SettingsScreen
      activeKey="pricing"
      title={t('screens:SCREEN-230.title')}
      subtitle={t('screens:SCREEN-230.description')}
    >
      <Section title={t('pricing.plansTitle')} hint={t('pricing.plansHint')}>
        <Loaded query={plans}>
          {(all) =>
            all.map(({ code, name, price_amount }) => (
              <PriceRow
                key={code}
                label={name}
                sublabel={code}
                value={price_amount}
                onSave={(price) => setSubscriptionPlanPrice(code, price, price_amount)}
              />
            ))
          }
        </Loaded>
      </Section>
      <Section title={t('pricing.costsTitle')} hint={t('pricing.costsHint')}>
        <Loaded query={costs}>
          {(all) =>
            all.map((row) => (
              <PriceRow
                key={`${row.action}:${row.quality}`}
                label={t(`pricing.actionLabels.${row.action}`)}
                sublabel={t(`pricing.qualityLabels.${row.quality}`)}
                value={row.cost}
                onSave={(cost) => setScannerCreditCost(row, cost, row.cost)}
              />
            ))
          }
        </Loaded>
      </Section>
      <Section title={t('pricing.payPerUseTitle')} hint={t('pricing.payPerUseHint')}>
        <Loaded query={scans}>
          {(all) =>
            all.map((row) => <PayPerUseRow key={`${row.action}:${row.quality}`} row={row} />)
          }
        </Loaded>
      </Section>
      <Settings
        section="SCANNER_PAY_PER_USE"
        title={t('pricing.scanPassValidityTitle')}
        hint={t('pricing.scanPassValidityHint')}
        introText={t('pricing.validityIntro')}
        lowerWarningText={t('pricing.validityLowerWarning')}
        saveSuccessText={t('pricing.validitySaveSuccess')}
        saveErrorText={t('pricing.assistantSaveError')}
      />
      <Section title={t('pricing.packsTitle')} hint={t('pricing.packsHint')}>
        <Loaded query={packs}>
          {(all) => (
            <>
              {all.map((pack) => (
                <PackRow key={pack.code} pack={pack} />
              ))}
              <NewPackForm taken={all.map(({ code }) => code)} />
            </>
          )}
        </Loaded>
      </Section>
      <Settings
        section="SCANNER"
        title={t('pricing.maxPhotosTitle')}
        hint={t('pricing.maxPhotosHint')}
        introText={t('pricing.maxPhotosIntro')}
        lowerWarningText={t('pricing.maxPhotosLowerWarning')}
        saveSuccessText={t('pricing.maxPhotosSaveSuccess')}
        saveErrorText={t('pricing.maxPhotosSaveError')}
      />
      <Settings
        section="SCANNER_FAILURE_BRAKE"
        title={t('pricing.failureBrakeTitle')}
        hint={t('pricing.failureBrakeHint')}
        introText={t('pricing.failureBrakeIntro')}
        lowerWarningText={t('pricing.failureBrakeLowerWarning')}
        saveSuccessText={t('pricing.failureBrakeSaveSuccess')}
        saveErrorText={t('pricing.maxPhotosSaveError')}
      />
      <Settings
        section="BEAUTY_ASSISTANT"
        title={t('pricing.assistantTitle')}
        hint={t('pricing.assistantHint')}
        introText={t('pricing.assistantIntro')}
        lowerWarningText={t('pricing.assistantLowerWarning')}
        saveSuccessText={t('pricing.assistantSaveSuccess')}
        saveErrorText={t('pricing.assistantSaveError')}
      >
        <AssistantBillingEditor />
      </Settings>
      <NetworkRatesCard />
    </SettingsScreen>
  );
}

/** The settings of one section under a title of their own; nothing where it has none. */
function Settings({
  section,
  title,
  hint,
  children,
  ...texts
}: {
  /**
   * Decides which of the settings are shown. The title and the hint are used here, while whatever
   * is not named in the parameters above is collected in texts and goes to the editor as it is; a
   * new prop meant for this component must therefore be named there.
   */
  section: PlatformSettingSection;
  title: string;
  hint: string;
  introText: string;
  lowerWarningText: string;
  saveSuccessText: string;
  saveErrorText: string;
  /**
   * Stands below the settings and outside their loading state, so it shows while they are still
   * being fetched.
   */
  children?: ReactNode;
}) {
  // Every block asks for the same query, and the query client answers them from one cache entry,
  // so several blocks do not mean several copies of the settings.
  const query = useQuery(platformSettingsQuery);
  // Stays undefined until the data has arrived, which keeps loading apart from a section that is
  // empty.
  const settings = query.data && settingsOf(query.data, section);
  // Tests for exactly 0: an undefined length means still loading or failed, and must go on to the
  // loading state below. For an empty section the children disappear along with the title.
  if (settings?.length === 0) return null;
  // The loading state gets the query with its data narrowed to this section, so that waiting and
  // errors come from the query and the rows from the filter.
  return (
    <View style={styles.section}>
      <View>
        <Txt heading={2} weight="bold">
          {title}
        </Txt>
        <Txt size="sm" color="textSecondary">
          {hint}
        </Txt>
      </View>
      <Loaded query={{ ...query, data: settings }}>
        {(rows) => <PlatformSettingsEditor settings={rows} {...texts} />}
      </Loaded>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ section: { gap: spacing.md } });
