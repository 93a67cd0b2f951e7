/*
 * Shows the share of one scan, or the form that creates it when there is none. The share query
 * decides between the two: `CreateShare` sends the choices to the server, and `ShareCode` takes
 * its place once the query yields a share. The choices about photos and duration live in the card
 * and outlast that change, while the consent lives in the form and is lost with it.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { CheckRow } from '#/ui/CheckRow';
import { ChipRow } from '#/ui/ChipRow';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { ToggleRow } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import type { ScanAction } from '../requests';
import { ShareCode } from './ShareCode';
import {
  createScanShare,
  SHARE_DAYS,
  type ShareDays,
  type SharedScan,
  scanShareQuery,
} from './share-codes';

/** Lets the owner of a scan give it to others by code, and take it back. */
export function ScanShareCard({ action, scanId }: { action: ScanAction; scanId: string }) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  const scan = { action, id: scanId };
  // The one source for whether a share exists. No local flag says so, which means that creating or
  // revoking a share shows here when this query's data changes.
  const query = useQuery(scanShareQuery(scan));
  // Kept for the next code, once this one was taken back; a consent is given for one code alone.
  const [includePhotos, setIncludePhotos] = useState(false);
  // Has to be one of `SHARE_DAYS`, or no chip would be marked as active at the start.
  const [days, setDays] = useState<ShareDays>(7);
  return (
    <Card>
      <View style={styles.title}>
        <Icon name="share-social-outline" size={iconSize.md} color={colors.primary} />
        <Txt heading={2} weight="semibold">
          {t('share.title')}
        </Txt>
      </View>
      <Loaded query={query}>
        {(share) =>
          share ? (
            <ShareCode key={share.id} scan={scan} share={share} />
          ) : (
            <CreateShare
              scan={scan}
              includePhotos={includePhotos}
              onIncludePhotos={setIncludePhotos}
              days={days}
              onDays={setDays}
            />
          )
        }
      </Loaded>
    </Card>
  );
}

function CreateShare({
  scan,
  includePhotos,
  onIncludePhotos,
  days,
  onDays,
}: {
  scan: SharedScan;
  includePhotos: boolean;
  onIncludePhotos: (include: boolean) => void;
  days: ShareDays;
  /**
   * The chips work with text keys, so the pressed one is turned back into a number. The cast to
   * `ShareDays` holds because the keys are made from `SHARE_DAYS`.
   */
  onDays: (days: ShareDays) => void;
}) {
  const { t } = useTranslation('scanner');
  const isSkin = scan.action === 'SKIN_ANALYSIS';
  // A product scan starts with consent given, since its form has no row to tick and the button
  // would stay disabled. A skin scan starts without it, and the button waits for the tick.
  const [consent, setConsent] = useState(!isSkin);
  // The consent goes along with the request as well, rather than just unlocking the button.
  // Nothing is done here after success: the card swaps this form out by itself.
  const create = useAction(() => createScanShare(scan, { includePhotos, days, consent }));
  return (
    <>
      <Txt size="sm">{t(isSkin ? 'share.intro' : 'share.introProduct')}</Txt>
      <ToggleRow
        title={t('share.includePhotos')}
        subtitle={t('share.includePhotosHint')}
        value={includePhotos}
        onChange={onIncludePhotos}
      />
      <Txt size="sm" color="textSecondary">
        {t('share.duration')}
      </Txt>
      <ChipRow
        label={t('share.duration')}
        choices={SHARE_DAYS.map((count) => ({
          key: String(count),
          label: t('share.days', { count }),
        }))}
        active={String(days)}
        onChange={(key) => onDays(Number(key) as ShareDays)}
      />
      {isSkin && <CheckRow label={t('share.consent')} checked={consent} onChange={setConsent} />}
      <ErrorTooltip message={create.error} />
      <Button
        title={t('share.create')}
        busy={create.busy}
        disabled={!consent}
        onPress={() => create.run()}
      />
    </>
  );
}

const styles = StyleSheet.create({
  title: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
});
