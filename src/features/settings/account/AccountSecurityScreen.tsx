import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSessionStore } from '#/core/session';
import { maskIdentifier } from '#/features/auth/identifier-mask';
import { signInDetailsQuery } from '#/features/auth/sign-in-details';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon, type IconName } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { useReady } from '#/ui/use-ready';
import { SettingsScreen } from '../SettingsScreen';
import { askForCodeAtNextSignIn, endAllSessions } from './account-changes';

export function AccountSecurityScreen() {
  const { t } = useTranslation('screens');
  return (
    <SettingsScreen title={t('SCREEN-130.title')}>
      {(accountId) => (
        <>
          <SignInDetails accountId={accountId} />
          <LastResort
            icon="phone-portrait-outline"
            name="forgetDevice"
            work={askForCodeAtNextSignIn}
          />
          <LastResort icon="log-out-outline" name="signOutAll" work={endAllSessions} />
        </>
      )}
    </SettingsScreen>
  );
}

function SignInDetails({ accountId }: { accountId: string }) {
  const { t } = useTranslation('pages');
  const query = useQuery(signInDetailsQuery(accountId));
  const masked = (value: string | null) =>
    value ? maskIdentifier(value) : t('accountSecurity.none');
  return (
    <Loaded query={query}>
      {({ phone, email, has_password }) => (
        <>
          <Section
            icon="call-outline"
            title={t('accountSecurity.phoneTitle')}
            value={masked(phone)}
          >
            <ChangeButton
              title={t('accountSecurity.changePhoneButton')}
              subject={t('accountSecurity.phoneTitle')}
              onPress={() => router.push('/(app)/(me)/settings/account/change-phone')}
            />
          </Section>
          <Section
            icon="mail-outline"
            title={t('accountSecurity.emailTitle')}
            value={masked(email)}
          >
            <ChangeButton
              title={t(`accountSecurity.${email ? 'changeEmailButton' : 'addEmailButton'}`)}
              subject={t('accountSecurity.emailTitle')}
              onPress={() => router.push('/(app)/(me)/settings/account/change-email')}
            />
          </Section>
          <Section
            icon="key-outline"
            title={t('accountSecurity.passwordTitle')}
            value={t(`accountSecurity.${has_password ? 'passwordSet' : 'none'}`)}
            hint={t('accountSecurity.passwordHint')}
          >
            <ChangeButton
              title={t(
                `accountSecurity.${has_password ? 'changePasswordButton' : 'setPasswordButton'}`,
              )}
              subject={t('accountSecurity.passwordTitle')}
              onPress={() => router.push('/(app)/(me)/settings/account/password')}
            />
          </Section>
        </>
      )}
    </Loaded>
  );
}

function ChangeButton({
  title,
  subject,
  onPress,
}: {
  title: string;
  subject: string;
  onPress: () => void;
}) {
  return (
    <Button
      compact
      kind="ghost"
      title={title}
      aria-label={`${title} — ${subject}`}
      onPress={onPress}
      style={styles.change}
    />
  );
}

/** Signs out after `work`. The first press only asks whether that is meant. */
function LastResort({
  icon,
  name,
  work,
}: {
  icon: IconName;
  name: 'forgetDevice' | 'signOutAll';
  work: () => Promise<void>;
}) {
  const { t } = useTranslation('pages');
  const signOut = useSessionStore((state) => state.signOut);
  const [isAsking, setAsking] = useState(false);
  const isReady = useReady(isAsking);
  const leave = useAction(async () => {
    setAsking(false);
    await work();
    await signOut();
  });
  return (
    <Section
      danger
      icon={icon}
      title={t(`accountSecurity.${name}Title`)}
      hint={t(`accountSecurity.${name}Hint`)}
    >
      <ErrorTooltip message={leave.error} />
      <Button
        compact
        kind={isAsking ? 'danger' : 'quietDanger'}
        style={styles.lastResort}
        title={t(`accountSecurity.${name}${isAsking ? 'ConfirmLabel' : 'Button'}`)}
        busy={leave.busy}
        disabled={isAsking && !isReady}
        onPress={() => (isAsking ? leave.run() : setAsking(true))}
      />
    </Section>
  );
}

function Section({
  icon,
  title,
  value,
  hint,
  danger,
  children,
}: {
  icon: IconName;
  title: string;
  value?: string;
  hint?: string;
  danger?: boolean;
  children: ReactNode;
}) {
  const colors = useColors();
  return (
    <Card style={styles.card}>
      <Icon name={icon} size={iconSize.md} color={colors[danger ? 'danger' : 'primary']} />
      <View style={styles.words}>
        <Txt heading={2} weight="semibold">
          {title}
        </Txt>
        {value && <Txt>{value}</Txt>}
        {hint && (
          <Txt size="sm" color="textSecondary">
            {hint}
          </Txt>
        )}
        {children}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', gap: 12 },
  words: { flex: 1, gap: spacing.xs },
  // The touch area is higher than the word.
  change: { marginVertical: -spacing.sm },
  lastResort: { marginTop: spacing.sm },
});
