import { router, useLocalSearchParams } from 'expo-router';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useIdentityStore } from '#/core/actor';
import { allowBlockedScreenExit, useBlockBackNavigation } from '#/core/block-back';
import { Button } from '#/ui/Button';
import { Icon, type IconName } from '#/ui/Icon';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';

/** Stands before whoever acts as a Page that moderation suspended. */
export function PageSuspendedScreen() {
  const { t } = useTranslation('pages');
  return (
    <PageNotice icon="warning-outline" tone="danger" title={t('pageSuspended.title')}>
      {t('pageSuspended.explanation')}
    </PageNotice>
  );
}

/** Stands before whoever acts as a Page that its owner's plan no longer covers. */
export function PageQuotaHiddenScreen() {
  const { t } = useTranslation('pages');
  return (
    <PageNotice icon="albums-outline" tone="warning" title={t('pageQuotaHidden.title')}>
      {t('pageQuotaHidden.explanation')}
    </PageNotice>
  );
}

/** The only way on is to act as somebody else. */
function PageNotice({
  icon,
  tone,
  title,
  children,
}: {
  icon: IconName;
  tone: 'danger' | 'warning';
  title: string;
  children: ReactNode;
}) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const active = useIdentityStore((state) => state.active);
  const { pageName } = useLocalSearchParams<{ pageName?: string }>();
  const name = pageName ?? (active.type === 'PAGE' ? active.pageName : null);
  useBlockBackNavigation();
  const switchIdentity = () => {
    allowBlockedScreenExit();
    router.replace('/(app)/(me)/switch-profile');
  };
  return (
    <Screen>
      <View style={styles.notice}>
        <View style={[styles.icon, { backgroundColor: `${colors[tone]}1A` }]}>
          <Icon name={icon} size={iconSize.xl} color={colors[tone]} />
        </View>
        <Txt heading={1} size="lg" weight="bold" center>
          {title}
        </Txt>
        {name && (
          <Txt weight="semibold" center numberOfLines={1}>
            {name}
          </Txt>
        )}
        <Txt color="textSecondary" center>
          {children}
        </Txt>
        <Button
          kind="secondary"
          title={t('pageSuspended.switchButton')}
          onPress={switchIdentity}
          style={styles.button}
        />
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  notice: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    alignSelf: 'center',
    maxWidth: 360,
    gap: spacing.md,
  },
  icon: {
    width: 64,
    height: 64,
    borderRadius: radius.lg,
    alignItems: 'center',
    justifyContent: 'center',
  },
  button: { marginTop: spacing.sm },
});
