/*
 * Shows one follow code with its status, its numbers and the actions to copy, pause, resume or
 * delete it. The status drives the look of the card, the hint and which buttons exist. Pausing and
 * deleting lock each other out while either runs. Their failures show in different places: a toast
 * for the toggle, a tooltip in the card for the deletion.
 */
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { copyText } from '#/platform/clipboard';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ConfirmDeleteSheet } from '#/ui/ConfirmDeleteSheet';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import {
  deleteFollowCode,
  type FollowCode,
  type FollowCodeStatus,
  setFollowCodeEnabled,
} from './follow-codes';

/**
 * Icon and colour name for each status. The literal types from "as const" let them be used as an
 * icon name and as a key of the theme colours.
 */
const LOOK = {
  ACTIVE: ['checkmark-circle-outline', 'success'],
  DISABLED: ['pause-circle-outline', 'textSecondary'],
  SUSPENDED: ['lock-closed', 'warning'],
} as const;

/** A code to hand out, with what it brought. */
export function CodeCard({ pageId, code }: { pageId: string; code: FollowCode }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const { id, status, label } = code;
  const [isAsking, setAsking] = useState(false);
  // Both actions describe a failure the same way, with a general text to fall back on.
  const describe = (error: unknown) => errorText(error, t('followCode.actionError'));
  // The new state follows from the status: DISABLED sends true and resumes, ACTIVE sends false and
  // pauses. A SUSPENDED code has no such button.
  const toggle = useAction(() => setFollowCodeEnabled(pageId, id, status === 'DISABLED'), {
    describe,
    // The plan may have suspended the code meanwhile, which takes this button away.
    toast: true,
  });
  const remove = useAction(() => deleteFollowCode(pageId, id), { describe });
  // Disables both buttons, so a code cannot be toggled while it is being deleted, or the other way
  // round.
  const busy = toggle.busy || remove.busy;
  // The sheet stays up with its loading state during the deletion and closes afterwards, which
  // uncovers the error tooltip in the card.
  const confirm = async () => {
    await remove.run();
    setAsking(false);
  };
  return (
    <Card style={status === 'ACTIVE' && { borderColor: colors.primary }}>
      <View style={styles.row}>
        <Txt
          selectable
          size="xl"
          weight="bold"
          color={status === 'ACTIVE' ? 'textPrimary' : 'textSecondary'}
          style={styles.code}
        >
          {code.code}
        </Txt>
        <StatusBadge status={status} />
      </View>
      {label && <Txt numberOfLines={1}>{label}</Txt>}
      <Txt size="sm" color="textSecondary">
        {t('followCode.codeStats', { profiles: code.totalUses, followers: code.currentFollowers })}
      </Txt>
      {status !== 'ACTIVE' && (
        <Txt size="sm" color="textSecondary">
          {t(`followCode.statusHint.${status}`)}
        </Txt>
      )}
      <ErrorTooltip message={remove.error} />
      <View style={styles.row}>
        <CopyButton text={code.code} />
        {status !== 'SUSPENDED' && (
          <Button
            compact
            kind="ghost"
            icon={status === 'DISABLED' ? 'play' : 'pause'}
            title={t(status === 'DISABLED' ? 'followCode.resume' : 'followCode.pause')}
            busy={toggle.busy}
            disabled={busy}
            onPress={() => toggle.run()}
          />
        )}
        <IconButton
          icon="trash-outline"
          label={t('followCode.deleteLabel')}
          color="danger"
          disabled={busy}
          onPress={() => setAsking(true)}
          style={styles.end}
        />
      </View>
      <ConfirmDeleteSheet
        visible={isAsking}
        message={t('followCode.deleteConfirm')}
        loading={remove.busy}
        onCancel={() => setAsking(false)}
        onConfirm={confirm}
      />
    </Card>
  );
}

/**
 * The background is the status colour with 1A appended as hexadecimal alpha, 26 of 255 or about 10
 * percent. This works only for theme colours written as six hexadecimal digits.
 */
function StatusBadge({ status }: { status: FollowCodeStatus }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const [icon, color] = LOOK[status];
  return (
    <View style={[styles.badge, { backgroundColor: `${colors[color]}1A` }]}>
      <Icon name={icon} size={iconSize.sm} color={colors[color]} />
      <Txt size="xs" weight="semibold" color={color}>
        {t(`followCode.status.${status}`)}
      </Txt>
    </View>
  );
}

function CopyButton({ text }: { text: string }) {
  const { t } = useTranslation('pages');
  const [isCopied, setCopied] = useState(false);
  // The tick goes back to the copy icon after two seconds.
  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setCopied(false), 2000);
    // Stops the timer when the card goes away, for instance because the code was deleted.
    return () => clearTimeout(timer);
  }, [isCopied]);
  // The tick appears only after the copy has succeeded; a refused copy is swallowed and leaves the
  // icon unchanged.
  return (
    <IconButton
      icon={isCopied ? 'checkmark' : 'copy-outline'}
      label={t('followCode.copyLabel')}
      color={isCopied ? 'success' : 'textPrimary'}
      onPress={() =>
        copyText(text).then(
          () => setCopied(true),
          () => undefined,
        )
      }
    />
  );
}

/**
 * The automatic left margin pushes the delete button to the far end of the row, away from copy and
 * pause.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  code: { letterSpacing: 4 },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingHorizontal: 10,
    paddingVertical: spacing.xs,
    borderRadius: radius.full,
  },
  end: { marginLeft: 'auto' },
});
