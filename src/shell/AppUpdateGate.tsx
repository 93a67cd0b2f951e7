/*
 * Decides from the version status whether the app may show at all, and offers updates that can
 * wait in a banner above it. The update action is worked out once and handed to either the
 * blocking screen or the banner. Dismissals are kept in component state only, so they last as long
 * as the gate stays mounted.
 */
import { type ReactNode, useState } from 'react';
import { Linking, StyleSheet, View } from 'react-native';
import { SafeAreaProvider, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useFirstTexts } from '#/i18n/first-texts';
import { Button } from '#/ui/Button';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, spacing } from '#/ui/tokens';
import { renewInPlace, useAppVersionStatus, useOtaUpdate } from './update';

/** Shows the app, unless its version is too old to run; tells of newer ones in a banner. */
export function AppUpdateGate({ children }: { children: ReactNode }) {
  const { status, policy } = useAppVersionStatus();
  const ota = useOtaUpdate();
  // One flag per kind, so that closing one banner doesn't silence the other.
  const [dismissed, setDismissed] = useState({ ota: false, available: false });

  const storeUrl = policy?.storeUrl;
  // A store address wins over renewing in place. Both components below take the action as optional
  // and leave out their button when it is undefined.
  const update = storeUrl
    ? () => void Linking.openURL(storeUrl).catch(() => undefined)
    : renewInPlace;

  // Returns before the children are rendered, so a status that turns to UPDATE_REQUIRED while the
  // app runs unmounts its screens.
  if (status === 'UPDATE_REQUIRED') {
    return <UpdateRequired onUpdate={update} />;
  }
  // The order of the list is the priority, and one banner shows at a time. With ota.ready true and
  // status UPDATE_AVAILABLE, 'ota' comes first; once that is dismissed, 'available' takes its
  // place.
  const news = (['ota', 'available'] as const).find(
    (kind) => !dismissed[kind] && (kind === 'ota' ? ota.ready : status === 'UPDATE_AVAILABLE'),
  );
  // The banner's slot stays in the tree even when empty, so the children keep their position and
  // their state as it comes and goes.
  return (
    <View style={styles.fill}>
      {news && (
        <UpdateBanner
          kind={news}
          onUpdate={news === 'ota' ? ota.apply : update}
          onDismiss={() => setDismissed({ ...dismissed, [news]: true })}
        />
      )}
      {/* Measures anew: below a banner the screens have no status bar to keep clear of. */}
      <SafeAreaProvider>{children}</SafeAreaProvider>
    </View>
  );
}

function UpdateRequired({ onUpdate }: { onUpdate?: () => void }) {
  const { t } = useFirstTexts('common');
  const colors = useColors();
  return (
    <View role="alert" style={[styles.required, { backgroundColor: colors.background }]}>
      <Icon name="cloud-download-outline" size={iconSize.xl} color={colors.primary} />
      <Txt heading={1} size="lg" weight="bold" center>
        {t('appUpdate.required.title')}
      </Txt>
      <Txt color="textSecondary" center style={styles.body}>
        {t('appUpdate.required.body')}
      </Txt>
      {onUpdate && <Button title={t('appUpdate.required.button')} onPress={onUpdate} />}
    </View>
  );
}

/**
 * The kind is part of the text keys: 'ota' reads appUpdate.ota.text and appUpdate.ota.button, so a
 * new kind needs both texts.
 */
function UpdateBanner(props: {
  kind: 'ota' | 'available';
  onUpdate?: () => void;
  onDismiss: () => void;
}) {
  const { t } = useFirstTexts('common');
  const colors = useColors();
  // Rendered outside the gate's inner SafeAreaProvider, so these are the insets of the provider
  // further up, and the padding keeps the text below the status bar.
  const insets = useSafeAreaInsets();
  return (
    <View
      role="alert"
      style={[
        styles.banner,
        { backgroundColor: colors.primary, paddingTop: insets.top + spacing.xs },
      ]}
    >
      <Icon name="sparkles-outline" size={iconSize.sm} color={colors.primaryContrast} />
      <Txt size="sm" color="primaryContrast" style={styles.fill}>
        {t(`appUpdate.${props.kind}.text`)}
      </Txt>
      {props.onUpdate && (
        <Tap onPress={props.onUpdate} style={styles.action}>
          <Txt size="sm" weight="semibold" color="primaryContrast">
            {t(`appUpdate.${props.kind}.button`)}
          </Txt>
        </Tap>
      )}
      <IconButton
        icon="close"
        label={t('appUpdate.dismiss')}
        size={iconSize.sm}
        color="primaryContrast"
        onPress={props.onDismiss}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  required: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.md,
    padding: spacing.lg,
  },
  body: { maxWidth: 420 },
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingBottom: spacing.xs,
  },
  action: {
    minHeight: minTouchTarget,
    justifyContent: 'center',
    paddingHorizontal: spacing.sm,
  },
});
