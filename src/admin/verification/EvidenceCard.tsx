/*
 * Fetches the evidence of a request when the button is pressed and lays the photos out with their
 * slot numbers. Nothing is asked for on mount. The result lives in the state of this card and not
 * in the query cache, so it is gone once the card is unmounted.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { SectionHeader } from '../kit/dashboard-kit';
import { OpenPapers } from './OpenPapers';
import { PaperPhoto } from './PaperPhoto';
import { type Evidence, openEvidence } from './requests';

/** What a Page handed in to prove its business, shown once it is asked for. */
export function EvidenceCard({ requestId }: { requestId: string }) {
  const { t } = useTranslation('admin', { keyPrefix: 'verificationRequest' });
  // Null means not asked for yet, an empty array that nothing was handed in. Only the latter shows
  // the message for no evidence, and it already turns the button into a reload.
  const [evidence, setEvidence] = useState<Evidence[] | null>(null);
  // The state is set after the request succeeds, so a failed reload leaves the earlier photos in
  // place.
  const open = useAction(async () => setEvidence(await openEvidence(requestId)), {
    describe: () => t('evidenceLoadError'),
  });
  return (
    <Card>
      <SectionHeader title={t('evidenceTitle')} />
      <OpenPapers
        title={t(evidence ? 'evidenceReloadButton' : 'evidenceLoadButton')}
        hint={t('evidenceHint')}
        open={open}
      />
      {evidence?.length === 0 && <Txt>{t('evidenceNone')}</Txt>}
      <View style={styles.photos}>
        {evidence?.map(({ id, url, slotNumber }) => (
          <View key={id} style={styles.photo}>
            <PaperPhoto uri={url} label={t('evidenceSlot', { slot: slotNumber })} />
            <Txt size="xs" color="textSecondary" center aria-hidden>
              {t('evidenceSlot', { slot: slotNumber })}
            </Txt>
          </View>
        ))}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  photos: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  photo: { gap: spacing.xs },
});
