/*
 * Holds the onboarding form's state and turns it into one call that creates the profile. Name and
 * handle start from the account's metadata, and two queries tell what the account still lacks and
 * whether the handle is taken. Submitting checks the form's rules first, then the handle, the
 * country and the phone, and creates the profile after that. Once this succeeds, the account is
 * marked ready and the feed replaces the screen.
 */
import type { User } from '@supabase/supabase-js';
import { useQuery } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { classifySupabaseError, errorText, FormError } from '#/core/errors';
import { useSessionStore } from '#/core/session';
import { stripDisallowedNameChars } from '#/ui/name-rule';
import { useAction } from '#/ui/use-action';
import { DEFAULT_COUNTRY, type SupportedCountry } from '../countries';
import { toE164Phone } from '../phone';
import { completeOnboardingProfileSchema } from '../profile-rules';
import {
  createProfile,
  type FollowedPage,
  handleTakenQuery,
  requirementsQuery,
} from './onboarding';
import { suggestHandleFromName } from './suggest-handle';

export type Gender = 'MALE' | 'FEMALE';

const NAME_LENGTH = 50;
/**
 * Spares a request for handles that could not be used anyway, such as 'ab' or '2024'.
 * suggestHandleFromName applies the same two conditions.
 */
const isWorthLookingUp = (handle: string) => handle.length >= 3 && /[a-z]/.test(handle);

/**
 * Metadata is loosely typed, hence the check for a string. Fewer than two remaining characters
 * give an empty field instead of a poor suggestion.
 */
function suggestedName(name: unknown): string {
  if (typeof name !== 'string') return '';
  const allowed = stripDisallowedNameChars(name).trim().slice(0, NAME_LENGTH);
  return allowed.length >= 2 ? allowed : '';
}

/** What a newcomer fills in, prefilled from their account. */
export function useOnboarding(user: User) {
  const { t } = useTranslation('auth', { keyPrefix: 'onboardingProfile' });
  const router = useRouter();
  const setAccountStatus = useSessionStore((state) => state.setAccountStatus);
  // Worked out once, at the first render, so a later change of the user object does not disturb
  // what was typed. An empty full_name falls through to name.
  const [known] = useState(() => user.user_metadata?.full_name || user.user_metadata?.name);
  const [displayName, setDisplayName] = useState(() => suggestedName(known));
  const [handle, setHandle] = useState(() => suggestHandleFromName(known));
  // Starts with the suggestion, so that one is looked up without the field being touched. Later it
  // follows the handle only when lookUpHandle runs, which avoids a request for each key.
  const [lookedUp, setLookedUp] = useState(handle);
  const [gender, setGender] = useState<Gender | null>(null);
  const [country, setCountry] = useState<SupportedCountry | null>(null);
  const [phone, setPhone] = useState('');
  const [phoneCountry, setPhoneCountry] = useState(DEFAULT_COUNTRY);
  const [page, setPage] = useState<FollowedPage | null>(null);

  const { data: requirements } = useQuery(requirementsQuery(user.id));
  const { data: taken = false } = useQuery({
    ...handleTakenQuery(lookedUp, user.id),
    enabled: isWorthLookingUp(lookedUp),
  });
  // An answer counts only for the handle it was asked about: if 'awa' is taken and the person
  // types 'awa2', the message and the block on submitting vanish at once.
  const handleTaken = taken && lookedUp === handle;

  function handleMessage() {
    if (handleTaken) return t('handleTaken');
    return handle.length >= 3 && !/[a-z]/.test(handle) ? t('handleNeedsLetter') : null;
  }

  // Takes the first broken rule's message. The gender rule has its own text here; others go
  // through errorText, and a missing message gives the general one.
  function ruleMessage(broken: string | undefined) {
    if (!broken) return t('invalidForm');
    return broken.startsWith('ERR-IDENTITY-017')
      ? t('genderRequired')
      : errorText(new Error(broken));
  }

  const submit = useAction(async () => {
    const rules = completeOnboardingProfileSchema.safeParse({ handle, displayName, gender });
    if (!rules.success) throw new FormError(ruleMessage(rules.error.issues[0]?.message));
    if (handleTaken) throw new FormError(t('handleTaken'));
    // Ends without a message, since maySubmit already keeps the button disabled in this state. For
    // the code below it also rules out null.
    if (!requirements || !country) return;
    const declaredPhone = requirements.needsPhone ? toE164Phone(phone, phoneCountry.iso2) : null;
    if (requirements.needsPhone && !declaredPhone) throw new FormError(t('invalidPhone'));
    try {
      await createProfile(user.id, {
        ...rules.data,
        country: country.name,
        followCode: page?.code ?? null,
        termsAccepted: requirements.needsTerms,
        declaredPhone,
      });
    } catch (error) {
      // Somebody may have taken the handle since the lookup, or the lookup may not have been
      // readable. The person then gets the same message as for a known taken handle; other errors
      // pass unchanged.
      const isDuplicate = classifySupabaseError((error as Error).message) === 'duplicate';
      throw isDuplicate ? new FormError(t('handleTaken')) : error;
    }
    setAccountStatus('ready');
    router.replace('/(app)/(feed)');
  });

  return {
    displayName,
    setDisplayName: (text: string) => setDisplayName(text.slice(0, NAME_LENGTH)),
    handle,
    // Lower-casing has to precede the filter, which would otherwise delete capitals: 'Awa.K-1'
    // becomes 'awa.k1'.
    setHandle: (text: string) => setHandle(text.toLowerCase().replace(/[^a-z0-9_.]/g, '')),
    lookUpHandle: () => setLookedUp(handle),
    handleMessage: handleMessage(),
    gender,
    setGender,
    country,
    setCountry,
    phone: {
      value: phone,
      onChangeValue: setPhone,
      country: phoneCountry,
      onChangeCountry: setPhoneCountry,
    },
    page,
    setPage,
    requirements,
    message: submit.error,
    submitting: submit.busy,
    maySubmit: !submit.busy && !handleTaken && !!country && !!requirements,
    submit: submit.run,
  };
}
