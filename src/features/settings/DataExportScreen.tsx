/*
 * Lets a person generate an export of their data, then read it or copy it as JSON. The export is
 * held in component state alone, so it is gone once the screen closes.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { Button } from '#/ui/Button';
import { CopyButton } from '#/ui/CopyButton';
import { formatNumericDate } from '#/ui/dates';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { exportPersonalData, lastExportQuery, type PersonalDataExport } from './data-export';
import { ExportedData } from './ExportedData';
import { SettingsScreen } from './SettingsScreen';

export function DataExportScreen() {
  const { t } = useTranslation('pages');
  // The key remounts DataExport when the account changes, so that one account's export is never
  // left on show for another.
  return (
    <SettingsScreen title={t('dataExport.title')}>
      {(accountId) => <DataExport key={accountId} accountId={accountId} />}
    </SettingsScreen>
  );
}

function DataExport({ accountId }: { accountId: string }) {
  const { t, i18n } = useTranslation('pages');
  const [data, setData] = useState<PersonalDataExport>();
  const earlier = useQuery(lastExportQuery(accountId));
  // The state is set only once the export has succeeded, so a failed attempt leaves the previous
  // one in view.
  const generate = useAction(async () => setData(await exportPersonalData()));
  // The date of an export made just now wins over the one that the query loaded earlier. While
  // neither is there, the line is left out.
  const last = data?.exported_at ?? earlier.data;
  return (
    <>
      <Txt>{t('dataExport.intro')}</Txt>
      <Txt size="sm" color="textSecondary" style={styles.note}>
        {t('dataExport.scopeNote')}
      </Txt>
      {last && (
        <Txt size="sm" color="textSecondary">
          {t('dataExport.lastExport', { date: formatNumericDate(last, i18n.language) })}
        </Txt>
      )}
      <ErrorTooltip message={generate.error} />
      <Button
        title={t('dataExport.generateButton')}
        busy={generate.busy}
        onPress={() => generate.run()}
      />
      {data && (
        <>
          <CopyButton
            text={JSON.stringify(data, null, 2)}
            title={t('dataExport.copyButton')}
            copiedTitle={t('dataExport.copied')}
          />
          <ExportedData data={data} />
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({ note: { fontStyle: 'italic' } });
