import { useInfiniteQuery } from '@tanstack/react-query';
import { randomUUID } from 'expo-crypto';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { SCAN_ACTIONS, SCAN_QUALITIES } from '#/features/scanner/scan-kinds';
import { Button } from '#/ui/Button';
import { ConfirmSheet } from '#/ui/ConfirmSheet';
import { formatDateTime } from '#/ui/dates';
import { FieldLabel } from '#/ui/FieldLabel';
import { IconButton } from '#/ui/IconButton';
import { Loaded } from '#/ui/Loaded';
import { Notice } from '#/ui/Notice';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useNetworkStatus } from '#/ui/use-network-status';
import { ADMIN_NOTIFICATION_CHANNELS } from '../broadcasts/broadcasts';
import { ChoiceChips } from '../kit/ChoiceChips';
import { Pill } from '../kit/dashboard-kit';
import { Section } from '../kit/Section';
import { useConfirmed } from '../kit/use-confirmed';
import type { Entity } from './entities';
import {
  giveScans,
  MOST_SCANS,
  type ScanGift,
  type ScanGiftRecord,
  scanGiftsQuery,
} from './scan-gifts';

export function ScanGiftCard({ entity }: { entity: Entity }) {
  const query = useInfiniteQuery(scanGiftsQuery(entity));
  const { t } = useTranslation('admin');
  return (
    <Loaded query={query}>
      {({ pages }) => (
        <GiftForm entity={entity}>
          <Txt heading={3} size="sm" weight="bold">
            {t('scanGift.historyTitle')}
          </Txt>
          {pages.flat().map((gift) => (
            <GiftRow key={gift.id} {...gift} />
          ))}
          {pages.flat().length === 0 && (
            <Txt size="sm" color="textSecondary">
              {t('scanGift.historyEmpty')}
            </Txt>
          )}
          {query.hasNextPage && (
            <Button
              kind="ghost"
              title={t('scanGift.more')}
              busy={query.isFetchingNextPage}
              onPress={() => query.fetchNextPage()}
            />
          )}
        </GiftForm>
      )}
    </Loaded>
  );
}

function GiftForm({ entity, children }: { entity: Entity; children: React.ReactNode }) {
  const { t, i18n } = useTranslation(['admin', 'notifications']);
  const isOffline = useNetworkStatus().online === false;
  const [gift, setGift] = useState<ScanGift>({
    action: 'PRODUCT_AUTHENTICITY',
    quality: 'GO',
    count: 1,
    channel: 'APP',
  });
  const [giftId, setGiftId] = useState(randomUUID);
  const [done, setDone] = useState<string | null>(null);
  const change = (part: Partial<ScanGift>) => {
    setGift({ ...gift, ...part });
    setGiftId(randomUUID());
  };

  const { ask, error, question } = useConfirmed(
    async () => {
      const { expiresAt, emailQueued } = await giveScans(entity, giftId, gift);
      setGiftId(randomUUID());
      const date = formatDateTime(expiresAt, i18n.language, 'shortDate');
      const sent = t('scanGift.sent', { count: gift.count, date });
      const mailed = t(emailQueued ? 'scanGift.emailQueued' : 'scanGift.emailUnreachable');
      setDone(gift.channel === 'APP' ? sent : `${sent} ${mailed}`);
    },
    () => setDone(null),
  );
  const summary = t('scanGift.summary', {
    count: gift.count,
    action: t(`scanGift.actions.${gift.action}`),
    quality: t(`notifications:scanQuality.${gift.quality}`),
  });

  return (
    <Section title={t('scanGift.title')} hint={t('scanGift.hint')} error={error} done={done}>
      <FieldLabel>{t('scanGift.actionLabel')}</FieldLabel>
      <ChoiceChips
        label={t('scanGift.actionLabel')}
        choices={SCAN_ACTIONS.map((key) => ({ key, label: t(`scanGift.actions.${key}`) }))}
        value={gift.action}
        onChange={(action) => change({ action })}
      />
      <FieldLabel>{t('scanGift.qualityLabel')}</FieldLabel>
      <ChoiceChips
        label={t('scanGift.qualityLabel')}
        choices={SCAN_QUALITIES.map((key) => ({
          key,
          label: t(`notifications:scanQuality.${key}`),
        }))}
        value={gift.quality}
        onChange={(quality) => change({ quality })}
      />
      <FieldLabel>{t('scanGift.countLabel')}</FieldLabel>
      <View style={styles.stepper}>
        <IconButton
          icon="remove"
          label={t('scanGift.decrease')}
          disabled={gift.count <= 1}
          onPress={() => change({ count: gift.count - 1 })}
        />
        <Txt weight="bold" center aria-live="polite" style={styles.count}>
          {gift.count}
        </Txt>
        <IconButton
          icon="add"
          label={t('scanGift.increase')}
          disabled={gift.count >= MOST_SCANS}
          onPress={() => change({ count: gift.count + 1 })}
        />
      </View>
      <FieldLabel>{t('scanGift.channelLabel')}</FieldLabel>
      <ChoiceChips
        label={t('scanGift.channelLabel')}
        choices={ADMIN_NOTIFICATION_CHANNELS.map((key) => ({
          key,
          label: t(`notificationBroadcast.channel.${key}`),
        }))}
        value={gift.channel}
        onChange={(channel) => change({ channel })}
      />
      {isOffline && <Notice tone="danger" text={t('scanGift.offline')} />}
      <Button icon="gift-outline" title={t('scanGift.give')} disabled={isOffline} onPress={ask} />
      <ConfirmSheet
        {...question}
        message={t('scanGift.confirmQuestion', { summary })}
        confirmLabel={t('scanGift.confirm')}
      />
      {children}
    </Section>
  );
}

const statusTone = {
  AVAILABLE: 'success',
  CONSUMED: 'neutral',
  EXPIRED: 'neutral',
  REFUNDED: 'neutral',
} as const;

function GiftRow({ action, quality, createdAt, expiresAt, status }: ScanGiftRecord) {
  const { t, i18n } = useTranslation(['admin', 'notifications']);
  const date = (moment: string | null) => formatDateTime(moment, i18n.language, 'shortDate');
  return (
    <View style={styles.row}>
      <View style={styles.words}>
        <Txt size="sm" weight="semibold">
          {`${t(`scanGift.actions.${action}`)} · ${t(`notifications:scanQuality.${quality}`)}`}
        </Txt>
        <Txt size="xs" color="textSecondary">
          {t('scanGift.historyDates', { given: date(createdAt), until: date(expiresAt) })}
        </Txt>
      </View>
      <Pill label={t(`scanGift.status.${status}`)} tone={statusTone[status]} />
    </View>
  );
}

const styles = StyleSheet.create({
  stepper: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  count: { minWidth: 32 },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  words: { flex: 1 },
});
