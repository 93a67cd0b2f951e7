import { StyleSheet, View } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { BrandMark } from '#/ui/BrandMark';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Notice } from '#/ui/Notice';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { CaptchaWidget } from './captcha/CaptchaWidget';
import { AuthScreen } from './components/AuthScreen';
import { ConsentNotice } from './components/ConsentNotice';
import { EmailField } from './components/EmailField';
import { GoogleSignInButton } from './components/GoogleSignInButton';
import { LanguagePills } from './components/LanguagePills';
import { PasswordInput } from './components/PasswordInput';
import { QuietButton } from './components/QuietButton';
import { useEntry } from './use-entry';

type Entry = ReturnType<typeof useEntry>;

/** Signing in and creating an account, in one screen. */
export function EntryScreen() {
  const { t } = useFirstTexts('auth');
  const entry = useEntry();
  const creating = entry.mode === 'create';
  const createSubtitle = entry.onlyPhoneIsMissing ? 'createSubtitle' : 'createFromStartSubtitle';
  return (
    <AuthScreen
      emblem={<BrandMark />}
      title={t('signin.title')}
      subtitle={t(`signin.${creating ? createSubtitle : 'subtitle'}`)}
      corner={<LanguagePills />}
    >
      {!creating && (
        <>
          <GoogleSignInButton
            label={t('signin.googleButton')}
            recommendedLabel={t('signin.recommended')}
            loading={entry.busyWithGoogle}
            disabled={entry.busyWithEmail}
            onPress={entry.continueWithGoogle}
          />
          <Divider text={t('signin.orDivider')} />
        </>
      )}
      {entry.mode === 'choose' ? (
        <>
          <Button
            kind="secondary"
            icon="mail-outline"
            title={t('signin.useEmailButton')}
            style={styles.email}
            onPress={() => entry.switchTo('signin')}
          />
          <ErrorTooltip message={entry.message} />
        </>
      ) : (
        <EntryForm entry={entry} />
      )}
      <QuietButton muted title={t('privacyLink')} onPress={entry.openPrivacyPolicy} />
    </AuthScreen>
  );
}

function EntryForm({ entry }: { entry: Entry }) {
  const { t } = useFirstTexts('auth');
  const { PhoneInput } = entry;
  const creating = entry.mode === 'create';
  const submit = creating ? entry.create : entry.signIn;
  const onSubmitEditing = () => entry.mayContinue && submit();
  return (
    <>
      <EmailField
        autoFocus
        label={t('signin.emailLabel')}
        placeholder={t('signin.emailPlaceholder')}
        value={entry.email}
        onChangeText={entry.setEmail}
        onSubmitEditing={onSubmitEditing}
      />
      <PasswordInput
        label={t('signin.passwordLabel')}
        placeholder={t('signin.passwordPlaceholder')}
        autoComplete={creating ? 'new-password' : 'current-password'}
        hint={creating ? t('signin.passwordRuleHint') : undefined}
        value={entry.password}
        onChangeText={entry.setPassword}
        onSubmitEditing={onSubmitEditing}
      />
      {creating &&
        (PhoneInput ? (
          <PhoneInput
            label={t('signup.phoneLabel')}
            {...entry.phone}
            onSubmitEditing={onSubmitEditing}
          />
        ) : (
          <TextField label={t('signup.phoneLabel')} editable={false} />
        ))}
      <CaptchaWidget {...entry.captchaProps} />
      <ErrorTooltip message={entry.message} />
      {creating ? <CreateActions entry={entry} /> : <SignInActions entry={entry} />}
    </>
  );
}

function CreateActions({ entry }: { entry: Entry }) {
  const { t } = useFirstTexts('auth');
  const submitting = entry.busyWithEmail;
  return (
    <>
      <ConsentNotice
        prefix={t('signin.consentPolicyPrefix')}
        linkText={t('consentPolicyLink')}
        suffix={t('consentSuffix')}
      />
      <Button
        title={t(submitting ? 'signup.submitting' : 'signup.submitButton')}
        disabled={!entry.mayContinue}
        onPress={entry.create}
      />
      <QuietButton title={t('signin.haveAccountLink')} onPress={() => entry.switchTo('signin')} />
    </>
  );
}

function SignInActions({ entry }: { entry: Entry }) {
  const { t } = useFirstTexts('auth');
  const submitting = entry.busyWithEmail;
  return (
    <>
      <Button
        title={t(submitting ? 'signin.loggingIn' : 'signin.continueButton')}
        disabled={!entry.mayContinue}
        onPress={entry.signIn}
      />
      {entry.noAccount && (
        <View role="alert">
          <Notice text={t('signin.noAccountMatch')}>
            <Button
              kind="ghost"
              compact
              title={t('signin.createWithThisEmail')}
              onPress={() => entry.switchTo('create')}
            />
          </Notice>
        </View>
      )}
      <View>
        <QuietButton title={t('signin.forgotPasswordLink')} onPress={entry.openForgotPassword} />
        <QuietButton title={t('signin.newHereLink')} onPress={() => entry.switchTo('create')} />
      </View>
    </>
  );
}

function Divider({ text }: { text: string }) {
  const colors = useColors();
  const line = <View style={[styles.line, { backgroundColor: colors.border }]} />;
  return (
    <View style={styles.divider}>
      {line}
      <Txt size="sm" color="textSecondary">
        {text}
      </Txt>
      {line}
    </View>
  );
}

const styles = StyleSheet.create({
  // Keeps the title on one line of a small phone.
  email: { paddingHorizontal: spacing.sm },
  divider: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  line: { flex: 1, height: 1 },
});
