/*
 * Lays out a personal data export as cards of labelled facts. ExportedData picks the fields and
 * formats the dates, Part draws a card with its title, and Fact draws one line or nothing. History
 * builds on both to list dated entries. Nothing is fetched or kept here: all comes from the data
 * prop.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { formatNumericDate } from '#/ui/dates';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import type { PersonalDataExport } from './data-export';

/** What an export holds, a card for each part. */
export function ExportedData({ data }: { data: PersonalDataExport }) {
  const { t, i18n } = useTranslation('pages');
  // The account and the profile may be missing: their cards then keep the title and lose each
  // line, since Fact skips undefined values. The beauty profile's card is left out as a whole.
  const { account, profile, beauty_profile: beauty } = data;
  // Passes null through, so that a missing date is not formatted.
  const day = (iso: string | null) => iso && formatNumericDate(iso, i18n.language);
  return (
    <>
      <Part title={t('dataExport.sections.account')}>
        <Fact label={t('dataExport.fields.phone')} value={account?.phone} />
        <Fact label={t('dataExport.fields.email')} value={account?.email} />
        <Fact label={t('dataExport.fields.status')} value={account?.status} />
        <Fact label={t('dataExport.fields.subscriptionTier')} value={account?.subscription_tier} />
        <Fact label={t('dataExport.fields.birthYear')} value={account?.birth_year?.toString()} />
        <Fact label={t('dataExport.fields.createdAt')} value={account && day(account.created_at)} />
      </Part>
      <Part title={t('dataExport.sections.profile')}>
        <Fact label={t('dataExport.fields.handle')} value={profile?.handle} />
        <Fact label={t('dataExport.fields.displayName')} value={profile?.display_name} />
        <Fact label={t('dataExport.fields.bio')} value={profile?.bio} />
        <Fact label={t('dataExport.fields.city')} value={profile?.city} />
        <Fact label={t('dataExport.fields.country')} value={profile?.country} />
        <Fact label={t('dataExport.fields.gender')} value={profile?.gender} />
      </Part>
      {beauty && (
        <Part title={t('dataExport.sections.beautyProfile')}>
          <Fact label={t('dataExport.fields.skinType')} value={beauty.skin_type} />
          <Fact label={t('dataExport.fields.undertone')} value={beauty.undertone} />
          <Fact label={t('dataExport.fields.concerns')} value={beauty.concerns?.join(', ')} />
          <Fact label={t('dataExport.fields.allergies')} value={beauty.allergies?.join(', ')} />
          <Fact
            label={t('dataExport.fields.favoriteProducts')}
            value={beauty.favorite_products?.join(', ')}
          />
          <Fact label={t('dataExport.fields.birthdate')} value={beauty.birthdate} />
        </Part>
      )}
      <History
        title={t('dataExport.sections.scans')}
        empty={t('dataExport.emptyScans')}
        entries={data.product_authenticity_scans.map((scan) => [
          day(scan.created_at),
          [scan.detected_label, scan.decision],
        ])}
      />
      <History
        title={t('dataExport.sections.skinAnalyses')}
        empty={t('dataExport.emptySkinAnalyses')}
        entries={data.skin_analyses.map((analysis) => [
          day(analysis.created_at),
          [analysis.zone, analysis.decision],
        ])}
      />
    </>
  );
}

/**
 * The shared frame of all cards, those of History included, so that headings keep the same level
 * and weight.
 */
function Part({ title, children }: { title: string; children: ReactNode }) {
  return (
    <Card>
      <Txt heading={2} weight="bold">
        {title}
      </Txt>
      {children}
    </Card>
  );
}

/** Nothing when there is no value. */
function Fact({ label, value }: { label: string | null; value: string | null | undefined }) {
  // An empty string counts as no value too, so a list without entries, which joins to an empty
  // string, leaves no label behind.
  if (!value) return null;
  return (
    <View style={styles.fact}>
      <Txt size="sm" color="textSecondary">
        {label}
      </Txt>
      <Txt size="sm" weight="semibold" style={styles.value}>
        {value}
      </Txt>
    </View>
  );
}

/**
 * A card of dated entries with their number in the title. The empty text shows only when there are
 * none, and the count then reads (0).
 */
function History({
  title,
  empty,
  entries,
}: {
  title: string;
  empty: string;
  /**
   * The day becomes the label of the line, and the parts are joined into its value.
   */
  entries: [day: string | null, parts: (string | null)[]][];
}) {
  // A missing part becomes a dash, so two null parts give "— · —". That is not empty, so Fact
  // still draws the line and the lines match the count in the title. The index can serve as key
  // because the entries come from a finished export and are not reordered here.
  return (
    <Part title={`${title} (${entries.length})`}>
      {entries.length === 0 && (
        <Txt size="sm" color="textSecondary" style={styles.empty}>
          {empty}
        </Txt>
      )}
      {entries.map(([day, parts], index) => (
        <Fact key={index} label={day} value={parts.map((part) => part ?? '—').join(' · ')} />
      ))}
    </Part>
  );
}

/**
 * The value takes the rest of the row and aligns right, so long text wraps beside its label.
 */
const styles = StyleSheet.create({
  fact: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.md },
  value: { flex: 1, textAlign: 'right' },
  empty: { fontStyle: 'italic' },
});
