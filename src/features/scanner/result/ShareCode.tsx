/*
 * Shows an existing share and lets its owner copy the code, pause it, allow the AI chat, see who
 * viewed it and revoke it. What is displayed comes from the `share` passed in; the switches and
 * the revoke button send their change to the server and keep just the state of the running action.
 * Expiry takes the switches away, but the views and the revoke button stay.
 */
import { useInfiniteQuery } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { ConfirmDeleteSheet } from '#/ui/ConfirmDeleteSheet';
import { CopyButton } from '#/ui/CopyButton';
import { formatDateTime } from '#/ui/dates';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { ToggleRow } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { useNow } from '#/ui/use-now';
import {
  allowShareChat,
  enableScanShare,
  revokeScanShare,
  type Share,
  type SharedScan,
  shareViewsQuery,
} from './share-codes';

/** A share that exists: its code, what may be done with it, and who did. */
export function ShareCode({ scan, share }: { scan: SharedScan; share: Share }) {
  const { t, i18n } = useTranslation('scanner');
  // The share counts as expired from the very moment of `expires_at`, not after it.
  const isExpired = useNow((now) => Date.parse(share.expires_at) <= now);
  // Split after the fifth character for reading: `ABCDE12345` becomes `ABCDE-12345`. The copy
  // button hands out this form, hyphen included.
  const code = `${share.code.slice(0, 5)}-${share.code.slice(5)}`;
  const date = formatDateTime(share.expires_at, i18n.language, 'short');
  const photos = t(share.include_photos ? 'share.photosIncluded' : 'share.photosExcluded');
  // Affects how the code looks, not what can be done: a paused share is struck through too, but
  // keeps its switches so that it can be turned on again.
  const isDead = isExpired || !share.is_enabled;
  return (
    <>
      <Txt size="sm" color="textSecondary">
        {t('share.codeLabel')}
      </Txt>
      <Txt
        selectable
        size="xl"
        weight="bold"
        color={isDead ? 'textSecondary' : 'textPrimary'}
        style={[styles.code, isDead && styles.struck]}
      >
        {code}
      </Txt>
      <CopyButton compact text={code} title={t('share.copy')} copiedTitle={t('share.copied')} />
      <Txt size="sm" color="textSecondary">
        {`${isExpired ? t('share.expired') : t('share.expiresOn', { date })} · ${photos}`}
      </Txt>
      {!isExpired && (
        <>
          <ShareSwitch
            title={t('share.activeLabel')}
            label={t('share.switchLabel')}
            hint={(active) => t(active ? 'share.activeHint' : 'share.pausedNotice')}
            value={share.is_enabled}
            save={(enabled) => enableScanShare(scan, share.id, enabled)}
          />
          <ShareSwitch
            title={t('share.aiChatLabel')}
            hint={() => t('share.aiChatHint')}
            value={share.allow_ai_chat}
            save={(allowed) => allowShareChat(scan, share.id, allowed)}
          />
        </>
      )}
      <Divider />
      <Views shareId={share.id} />
      <Divider />
      <Revoke scan={scan} share={share} />
    </>
  );
}

function Divider() {
  const colors = useColors();
  return <View style={[styles.divider, { backgroundColor: colors.border }]} />;
}

/**
 * Shows the change at once, and takes back nothing but itself when it fails. What is pressed while a change
 * is on its way follows it: the last press counts.
 */
function ShareSwitch({
  title,
  label,
  hint,
  value,
  save,
}: {
  title: string;
  label?: string;
  /**
   * Gets the value on display, not the saved one, so the hint changes together with the switch.
   */
  hint: (value: boolean) => string;
  value: boolean;
  /**
   * Has to reject when the change fails. A promise that resolves counts as saved.
   */
  save: (value: boolean) => Promise<void>;
}) {
  const [wanted, setWanted] = useState(value);
  // A ref, because the loop below must see presses made after it began; a state variable would
  // keep the value from the render in which the loop started.
  const latest = useRef(value);
  const { run, busy, error } = useAction(async () => {
    // Starting from null makes the first pass save in any case. Say the switch is turned off, then
    // on again while `false` is being saved: `latest` is now true, differs from `saved`, and a
    // second pass sends it. Off, on and off again during that wait ends at `false`, which is
    // already saved, so nothing more is sent.
    for (let saved: boolean | null = null; saved !== latest.current; ) {
      saved = latest.current;
      await save(saved);
    }
  });
  // `wanted` counts just while saving. Afterwards the share's own value shows again, which is what
  // undoes a failed change without any code for it.
  const shown = busy ? wanted : value;
  return (
    <>
      <ToggleRow
        title={title}
        label={label}
        subtitle={hint(shown)}
        value={shown}
        onChange={(next) => {
          // Set before `run`, since the loop reads it at once. This also replaces a value left
          // over from a failed attempt.
          latest.current = next;
          setWanted(next);
          void run();
        }}
      />
      <ErrorTooltip message={error} />
    </>
  );
}

function Views({ shareId }: { shareId: string }) {
  const colors = useColors();
  const { t, i18n } = useTranslation('scanner');
  const query = useInfiniteQuery(shareViewsQuery(shareId));
  return (
    <>
      <Txt size="sm" weight="semibold">
        {t('share.viewsTitle')}
      </Txt>
      <Loaded query={query}>
        {({ pages }) => {
          const views = pages.flat();
          // Each row carries the total, so it is read from the first row of the newest page. If
          // that page is empty, the total falls back to the number loaded, and the button for more
          // goes away: with 20 views loaded, 20 < 20 is false.
          const total = pages.at(-1)?.[0]?.total_count ?? views.length;
          if (views.length === 0) {
            return (
              <Txt size="sm" color="textSecondary">
                {t('share.noViews')}
              </Txt>
            );
          }
          // Two views can have the same time, so the index is part of each row's key.
          return (
            <View style={styles.views}>
              {views.map(({ page_name, viewed_at }, index) => (
                <View key={`${viewed_at}-${index}`} style={styles.view}>
                  <Icon name="eye-outline" size={iconSize.sm} color={colors.textSecondary} />
                  <Txt size="sm" numberOfLines={1} style={styles.fill}>
                    {page_name ?? t('share.unknownViewer')}
                  </Txt>
                  <Txt size="xs" color="textSecondary">
                    {formatDateTime(viewed_at, i18n.language, 'short')}
                  </Txt>
                </View>
              ))}
              {views.length < total && (
                <Button
                  compact
                  kind="ghost"
                  title={t('share.loadMore')}
                  busy={query.isFetchingNextPage}
                  onPress={() => query.fetchNextPage()}
                />
              )}
            </View>
          );
        }}
      </Loaded>
    </>
  );
}

function Revoke({ scan, share }: { scan: SharedScan; share: Share }) {
  const { t } = useTranslation('scanner');
  const [isAsking, setAsking] = useState(false);
  // Runs after the confirmation sheet, which closes once `run` has resolved and shows itself as
  // loading until then.
  const { run, busy, error } = useAction(() => revokeScanShare(scan, share.id));
  return (
    <>
      <Button
        compact
        kind="quietDanger"
        icon="trash-outline"
        title={t('share.delete')}
        onPress={() => setAsking(true)}
      />
      <ErrorTooltip message={error} />
      <ConfirmDeleteSheet
        visible={isAsking}
        message={t('share.deleteConfirm')}
        loading={busy}
        onCancel={() => setAsking(false)}
        onConfirm={() => run().then(() => setAsking(false))}
      />
    </>
  );
}

const styles = StyleSheet.create({
  code: { letterSpacing: 2 },
  struck: { textDecorationLine: 'line-through' },
  divider: { height: 1, marginVertical: spacing.xs },
  views: { gap: spacing.sm },
  view: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  fill: { flex: 1 },
});
