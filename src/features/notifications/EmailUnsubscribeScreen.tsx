/*
 * Lets the reader of an announcement e-mail confirm that they want no more of them. The two parts
 * of the link are sent to the server when the button is pressed, and the answer is kept in state.
 * From the link parts and that answer the screen derives one face, which decides the icon, the
 * colour, the texts and whether the button is shown.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon, type IconName } from '#/ui/Icon';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { type ColorRole, useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { linkPart, unsubscribeFromEmailAnnouncements } from './unsubscribe';

/**
 * Each face is also the start of two translation keys: done, for example, uses
 * emailUnsubscribe.doneTitle and emailUnsubscribe.doneBody.
 */
type Face = 'ask' | 'done' | 'invalid';

const FACES: Record<Face, { icon: IconName; color: ColorRole }> = {
  ask: { icon: 'mail-outline', color: 'primary' },
  done: { icon: 'checkmark-circle', color: 'success' },
  invalid: { icon: 'alert-circle', color: 'danger' },
};

/** Where the link at the end of an announcement e-mail leads, for readers with or without a login. */
export function EmailUnsubscribeScreen() {
  const colors = useColors();
  const { t } = useTranslation('pages');
  // The parameters stay together in one object, since the link's own t would clash with the
  // translation function t.
  const link = useLocalSearchParams<{ u?: string; t?: string }>();
  const [u, token] = [linkPart(link.u), linkPart(link.t)];
  const [result, setResult] =
    useState<Awaited<ReturnType<typeof unsubscribeFromEmailAnnouncements>>>();
  const confirm = useAction(async () =>
    setResult(await unsubscribeFromEmailAnnouncements(u, token)),
  );

  // Success is tested first, so it stands whatever else holds. A missing link part gives invalid
  // at once, before any request. The result 'failed' matches neither test and stays at ask, so the
  // button remains for another try with the error above it.
  let face: Face = 'ask';
  if (result === 'done') face = 'done';
  else if (!u || !token || result === 'invalid') face = 'invalid';
  const { icon, color } = FACES[face];
  return (
    <Screen title={t('emailUnsubscribe.title')} onBack={() => goBackOr('/')}>
      <View style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.border }]}>
        <Icon name={icon} size={48} color={colors[color]} />
        <Txt heading={2} size="lg" weight="bold" center>
          {t(`emailUnsubscribe.${face}Title`)}
        </Txt>
        <Txt color="textSecondary" center>
          {t(`emailUnsubscribe.${face}Body`)}
        </Txt>
        {face === 'ask' && (
          <>
            <ErrorTooltip message={result === 'failed' ? t('emailUnsubscribe.failed') : null} />
            <Button
              title={t('emailUnsubscribe.confirm')}
              busy={confirm.busy}
              onPress={confirm.run}
              style={styles.button}
            />
          </>
        )}
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    gap: spacing.md,
    marginTop: spacing.lg,
    padding: spacing.lg,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  button: { alignSelf: 'stretch' },
});
