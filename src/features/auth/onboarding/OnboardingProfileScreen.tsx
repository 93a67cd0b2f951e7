/*
 * Shows the form that completes a new account, with a way out that signs the person out. The
 * screen takes the user from the session store and mounts the form for that user. The form keeps
 * no state itself: useOnboarding holds the values, messages and submit action, and the fields pass
 * changes back to it. What the account still lacks decides whether a phone is asked for and which
 * consent text appears.
 */
import type { User } from '@supabase/supabase-js';
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSessionStore } from '#/core/session';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { AuthScreen } from '../components/AuthScreen';
import { ConsentNotice } from '../components/ConsentNotice';
import { CountrySelect } from '../components/CountrySelect';
import { HandleInput } from '../components/HandleInput';
import { PhoneInput } from '../components/PhoneInput';
import { FollowCodeField } from './components/FollowCodeField';
import { GenderChoice } from './components/GenderChoice';
import { useOnboarding } from './use-onboarding';

/** Turns a new account into a person that others can meet. */
export function OnboardingProfileScreen() {
  const { t } = useTranslation('auth', { keyPrefix: 'onboardingProfile' });
  // May be undefined, for instance once the session is gone; the form is then left out, so
  // useOnboarding can rely on a user. Keying the form by the user's id makes another account start
  // with fresh, newly prefilled fields.
  const user = useSessionStore((state) => state.session?.user);
  return (
    <AuthScreen
      icon="person-outline"
      title={t('title')}
      subtitle={t('subtitle')}
      corner={<StartOverButton />}
    >
      {user && <ProfileForm key={user.id} user={user} />}
    </AuthScreen>
  );
}

function StartOverButton() {
  const { t } = useTranslation('auth');
  const router = useRouter();
  const signOut = useSessionStore((state) => state.signOut);
  // Blocks a second press and changes the title while the sign-out is under way.
  const [leaving, setLeaving] = useState(false);
  async function startOver() {
    setLeaving(true);
    // The session is ended before the sign-in screen opens. Replacing the route, instead of
    // pushing one, keeps this screen from being what a step back returns to.
    await signOut();
    router.replace('/(auth)/signin');
  }
  return (
    <View style={styles.startOver}>
      <Button
        compact
        kind="ghost"
        icon="arrow-back"
        title={leaving ? t('common:loading') : t('onboardingProfile.changeNumberButton')}
        disabled={leaving}
        onPress={startOver}
      />
    </View>
  );
}

/**
 * A component of its own so that the hook inside runs with a user that is certain to exist.
 */
function ProfileForm({ user }: { user: User }) {
  const { t } = useTranslation('auth');
  // Until the requirements have loaded, form.requirements is undefined: the phone field stays
  // hidden and the age-only notice shows. Nothing can be sent in that state, because maySubmit
  // also waits for them. The country hint likewise marks a value without which the button stays
  // disabled.
  const form = useOnboarding(user);
  return (
    <>
      <TextField
        label={t('onboardingProfile.displayNameLabel')}
        placeholder={t('onboardingProfile.displayNamePlaceholder')}
        autoComplete="name"
        value={form.displayName}
        onChangeText={form.setDisplayName}
      />
      <HandleInput
        label={t('onboardingProfile.handleLabel')}
        placeholder={t('onboardingProfile.handlePlaceholder')}
        value={form.handle}
        onChangeText={form.setHandle}
        onBlur={form.lookUpHandle}
        error={form.handleMessage}
      />
      <GenderChoice value={form.gender} onChange={form.setGender} />
      <View style={styles.country}>
        <CountrySelect
          label={t('onboardingProfile.countryLabel')}
          placeholder={t('onboardingProfile.countryPlaceholder')}
          value={form.country}
          onChange={form.setCountry}
        />
        {!form.country && (
          <Txt size="sm" color="primary">
            {t('onboardingProfile.countryRequiredHint')}
          </Txt>
        )}
      </View>
      <FollowCodeField page={form.page} onChange={form.setPage} />
      {form.requirements?.needsPhone && (
        <PhoneInput
          label={t('onboardingProfile.phoneLabel')}
          hint={t('onboardingProfile.phoneHint')}
          {...form.phone}
        />
      )}
      <ErrorTooltip message={form.message} />
      {form.requirements?.needsTerms ? (
        <ConsentNotice
          prefix={t('onboardingProfile.consentAgeAndPolicyPrefix')}
          linkText={t('consentPolicyLink')}
          suffix={t('consentSuffix')}
        />
      ) : (
        <ConsentNotice prefix={t('onboardingProfile.consentAgeOnly')} />
      )}
      <Button
        title={t(
          form.submitting ? 'onboardingProfile.submitting' : 'onboardingProfile.submitButton',
        )}
        disabled={!form.maySubmit}
        onPress={form.submit}
      />
    </>
  );
}

const styles = StyleSheet.create({
  // Begins where a back button would.
  startOver: { flex: 1, paddingLeft: spacing.sm },
  country: { gap: spacing.sm },
});
